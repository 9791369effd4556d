/*
 * Opens the dialog and switches the three pairs of parent and highlight so that one is on; what is
 * neither Col nor Cell counts as the row.
 */
#include "games/match3/round/MatchBoosterView.hpp"
#include "presentation/screens/AlertDialog.hpp"

void MatchBoosterView::show(Type which)
{
    dialog->show(true);
    const bool isCol = which == Type::Col, isCell = which == Type::Cell;
    for (const auto& part : {parentRow, highlightRow}) part->setActive(!isCol && !isCell);
    for (const auto& part : {parentCol, highlightCol}) part->setActive(isCol);
    for (const auto& part : {parentCell, highlightCell}) part->setActive(isCell);
}

void MatchBoosterView::hide(bool animated) { dialog->hide(animated); }

// Nodes that know their neighbours; each stands for the chain that begins with it, which may be a ring. Nodes belong to
// whoever made them.
#pragma once
#include <unordered_set>
#include <utility>

template <class Item> struct LinkedList {
    Item data;
    LinkedList* next = nullptr;
    LinkedList* prev = nullptr;

    explicit LinkedList(Item newData) : data(std::move(newData)) {}
    LinkedList(const LinkedList&) = delete;

    LinkedList* findEnd()
    {
        std::unordered_set<const LinkedList*> seen;
        LinkedList* end = this;
        for (seen.insert(end); end->next && seen.insert(end->next).second;) end = end->next;
        return end;
    }
    void InsertNode(LinkedList& item) { link(item, item); }            // right after this one
    void InsertList(LinkedList& item) { link(item, *item.findEnd()); } // a whole chain, right after this one
    void Append(LinkedList& item)                                      // after the end
    {
        LinkedList* end = findEnd();
        end->next = &item;
        item.prev = end;
    }
    void Push(LinkedList& item) // right before this one
    {
        if (prev) prev->next = &item;
        item.next = this;
        item.prev = prev;
        prev = &item;
    }

private:
    void link(LinkedList& first, LinkedList& last)
    {
        last.next = next;
        if (next) next->prev = &last;
        next = &first;
        first.prev = this;
    }
};

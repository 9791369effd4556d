// Plays the bubble title.
#pragma once
#include "engine/physics/Physics.hpp"
#include "games/bubble/board/BubbleCannon.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/round/BubbleDorvoGameController.hpp"
#include "tests/games/TitlePlayer.hpp"
#include <set>
#include <sstream>

// Plays the bubble title by pointer drags, and can also put its own boards and shots into a
// running round. A shot goes through waitForShot, then an angle, either random or the best that
// bestAngle finds by casting the flight ahead with target, then a drag. Boards are texts both
// ways: setBoard reads them through make, and board gives back what the grid tells of itself. The
// controller, grid, spawner and cannon belong to the running scene, so boards and shots are for a
// round that has begun.
class BubblePlayer : public TitlePlayer {
public:
    explicit BubblePlayer(std::uint32_t seed)
        : TitlePlayer("BubbleGame", seed, 1 / 60.f,
                      {.settings = {{"FTUE_seen_BubbleDorvo", 1},
                                    {"BubbleDorvo_powerup_seen0", 1},
                                    {"BubbleDorvo_powerup_seen1", 1},
                                    {"BubbleDorvo_powerup_seen2", 1}},
                       .asksDesk = true})
    {
        controller = engine::findComponent<BubbleDorvoGameController>();
        grid = controller->gameGrid;
        spawner = controller->spawner;
        cannon = controller->cannon;
        session = GameSession::ActiveGame<BubbleDorvoGameSession>();
    }
    // Until the cannon is loaded and may fire.
    bool waitForShot()
    {
        // Gives up after 2000 frames, about 33 seconds of play. False can therefore mean that the
        // summary came up or that no shot became ready in time.
        for (int frames = 0; frames < 2000 && !isShowingSummary(); frames++) {
            if (controller->isInputActive() && loaded()) return true;
            step();
        }
        return false;
    }
    BubbleShape* loaded() const
    {
        // Bubbles below the cannon that are still moving don't count, so null means that there is
        // nothing to fire yet.
        for (BubbleShape* shape : cannon->object().allBelow<BubbleShape>())
            if (shape->state() == BubbleShape::MoveState::Static) return shape;
        return nullptr;
    }

    // A drag that ends where the cannon shoots under this angle from straight up.
    void shoot(float degrees)
    {
        const float angle = engine::radians(degrees);
        const engine::Vec2 from(cannon->transform().position());
        // Sine goes to x and cosine to y, as the angle is measured from straight up: 0 gives (0,
        // 150), 90 gives (150, 0), and negative angles aim left.
        shootTo(from + engine::Vec2(std::sin(angle), std::cos(angle)) * 150.f);
    }
    void shootTo(engine::Vec2 aim) // from the middle of the screen
    {
        // Aims count from the middle of the screen but the pointer from its corner, so half the
        // size is added. The press is always in the middle; only the end of the drag carries the
        // aim.
        const engine::Vec2 middle = engine::Screen::size() / 2.f;
        press(middle);
        move(aim + middle);
        release(aim + middle);
    }

    // Boards and bubbles as texts: see BubbleSpawnerView::letterOf.
    BubbleShape* make(std::string_view letters) const
    {
        // Null stands for a free cell. A board may contain it, but load may not be given "-", as
        // it dereferences the result.
        if (letters == "-") return nullptr;
        // The index in this string is the colour: r is 0, b is 4, p is 5.
        const int color = int(std::string_view("roygbp").find(letters[0]));
        // The sign's index plus one is the power-up, and 0 means a plain bubble: "b" gives 0, "b?"
        // gives colour 4 with type 2. An unknown sign also ends at 0, because npos + 1 wraps
        // round.
        const auto type = letters.size() < 2 ? 0 : std::string_view("*?#+").find(letters[1]) + 1;
        IBubbleGameDelegate* delegate = controller.get();
        return type ? spawner->spawnPowerup(delegate, color, BubbleShape::PowerupType(type))
                    : spawner->spawnRegular(delegate, color);
    }
    void setBoard(const std::string& text)
    {
        controller->stopRoutines(); // groups that were still to be scored
        grid->stopRoutines();
        // Shifting rows changes this, and it decides how rows are offset sideways. Setting it back
        // gives a text the same neighbours whatever happened in the round before.
        grid->gridOdd = 1;
        grid->setupGrid(controller.get(), grid->cols, grid->rows);
        grid->setColors(6);
        std::istringstream words(text);
        int col = 0, row = 0;
        for (std::string word; words >> word; col++) {
            // The loop's own col++ follows, so -1 becomes column 0. In "r g / b" the b lands at
            // column 0 of row 1.
            if (word == "/")
                row++, col = -1;
            else
                grid->addShapeToGrid(make(word), col, row);
        }
    }
    void load(std::string_view letters)
    {
        // Without this the old bubble might be the one that loaded() finds.
        cannon->clearShapes();
        BubbleShape& shape = *make(letters);
        shape.place(cannon->transform().position());
        cannon->loadBubble(shape);
        wait(0.3f);
    }
    // A field of its own for a round that has begun, a shot for it, and at most so many bubbles to follow.
    void deal(const std::string& board, std::string_view shot, int hopper = 100)
    {
        // The round has to have dealt its own field and shot first, as both are replaced here.
        waitForShot();
        setBoard(board);
        load(shot);
        while (spawner->bubblesRemaining() > hopper) spawner->getNextShape().deactivate();
    }
    void shootAt(int col, int row)
    {
        // Only the place of the cell is used, so it may be a free one, which is how a test puts a
        // bubble beside others.
        const engine::Vec3 way = grid->getGridPosition(col, row) - cannon->transform().position();
        // x comes before y, to match the angle of shoot: a way of (100, 100) is 45, and (0, 100)
        // is 0.
        shoot(engine::degrees(std::atan2(way.x, way.y)));
    }

    // What a shot would hit, with up to two walls on its way, and from where.
    BubbleShape* target(float degrees, engine::Vec2* place = nullptr) const
    {
        constexpr float radius = 8, far = 2000;
        const float angle = engine::radians(degrees);
        engine::Vec2 from(cannon->transform().position()), way{std::sin(angle), std::cos(angle)};
        // Three casts: the straight way and one after each of two walls. A third wall ends the
        // search with null.
        for (int walls = 0; walls < 3; walls++) {
            const auto hit = engine::Physics::circleCast(from, radius, way, far);
            if (!hit) return nullptr;
            // Written at each hit, walls included, so it is the place beside the bubble only if a
            // bubble is returned.
            if (place) *place = hit->center;
            if (auto* shape = hit->collider->object().get<BubbleShape>()) return shape;
            if (hit->collider->bounciness <= 0) return nullptr;
            from = hit->center;
            // Walls are taken as upright: only the sideways part turns round, and the climb stays
            // the same.
            way.x = -way.x;
        }
        return nullptr;
    }

    // The angle that hits the largest group of the loaded colour; any, if none is in reach.
    float bestAngle()
    {
        const BubbleShape* shot = loaded();
        // Drawn even if a better angle is found, so each call takes one number from the dice
        // whatever the board looks like.
        float best = dice.range(-60.f, 60.f);
        // Only groups of two or more count, which the shot makes three. A lone bubble of its
        // colour is no better than a random angle.
        std::size_t most = 1;
        for (float degrees = -76; degrees <= 76; degrees += 2) {
            const BubbleShape* shape = target(degrees);
            if (!shape || !shot || shape->colorIndex != shot->colorIndex) continue;
            const std::size_t size = groupOf(*shape);
            // Of groups of equal size the first one found stays, which is the one furthest left.
            if (size > most) most = size, best = degrees;
        }
        return best;
    }
    std::size_t groupOf(const BubbleShape& first) const
    {
        return groupAt(engine::Vec2(first.transform().position()), first.colorIndex);
    }
    // All of a colour that hangs together with what is in this place or beside it.
    std::size_t groupAt(engine::Vec2 place, int color) const
    {
        // A flood fill by distance, not by cell. The starting place needn't hold a bubble of the
        // colour, or any at all: it only counts if one is there.
        std::set<const BubbleShape*> group;
        std::vector<engine::Vec2> open = {place};
        while (!open.empty()) {
            const engine::Vec2 from = open.back();
            open.pop_back();
            for (int row = 0; row < grid->rows; row++)
                for (int col = 0; col < grid->cols; col++) {
                    const BubbleShape* next = grid->getShapeForSpot(col, row);
                    if (!next || next->colorIndex != color) continue;
                    const engine::Vec2 at(next->transform().position());
                    // A bubble is opened only when it is new to the set, so each is opened once
                    // and the search ends. At distance 0 a bubble finds itself, which is how
                    // groupOf counts its first one.
                    if (length(at - from) < 55 && group.insert(next).second) open.push_back(at);
                }
        }
        return group.size();
    }

    bool playShot(bool isRandom = false)
    {
        if (!waitForShot()) return false;
        shoot(isRandom ? dice.range(-88.f, 88.f) : bestAngle());
        shots++;
        return true;
    }

    // A practice round, to the moment when its summary stands.
    void playRound(bool isRandom = false)
    {
        if (isShowingSummary()) playAgain();
        // `shots` runs on from round to round, so the limit is set from where it stands now: a
        // round that starts at 300 shots may go up to 5300.
        for (const int most = shots + 5000; playShot(isRandom);)
            if (shots > most) throw std::runtime_error("the round doesn't end");
        // playShot also returns false when no shot became ready in time, so the end of the loop
        // alone doesn't prove that the round is over.
        waitFor([this] { return isShowingSummary(); }, "the summary", 80);
        rounds++;
    }

    // Throws if a bubble stands in two cells, or one in a cell isn't there.
    void check() override
    {
        std::set<const BubbleShape*> seen;
        for (int row = 0; row < grid->rows; row++)
            for (int col = 0; col < grid->cols; col++) {
                const BubbleShape* shape = grid->getShapeForSpot(col, row);
                if (!shape) continue;
                if (!seen.insert(shape).second) throw std::runtime_error("a bubble stands in two cells");
                if (!shape->object().isActiveInScene()) throw std::runtime_error("a cell holds a bubble that is gone");
            }
    }

    std::string board() const { return told(*grid); }
    std::string hopper() const { return told(*spawner) + " " + told(*cannon); }
    static std::string told(const engine::Component& part)
    {
        // Takes the text of the first value that the part describes, so a board, a hopper or a
        // cannon must put its bubbles first.
        engine::Description values;
        part.describe(values);
        return values.values.front().second;
    }

    int rounds = 0, shots = 0;
    engine::Ref<BubbleDorvoGameController> controller;
    engine::Ref<BubbleGameGrid> grid;
    engine::Ref<BubbleSpawnerView> spawner;
    engine::Ref<BubbleCannon> cannon;
    std::shared_ptr<BubbleDorvoGameSession> session;
};

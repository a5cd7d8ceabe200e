/*
 * Plays battles against the test server and checks what the players receive: the order of
 * snapshots, refusals, prices and rewards, and what remains after a lost connection, a closed game
 * or a crash. Most tests call Start, which requests a mission for Ada and then enters it over a
 * separate battle connection; the duels are created by BeginDuel and entered by both players.
 * Snapshots and placements use the battle connection, while invitations and results arrive at the
 * player's own one. The tests move time themselves by waiting for steps or stepping the server, so
 * the order of these calls decides which phase a request meets.
 */
namespace Korvo.Tests.Server;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Const.Battle.BattleStatus;
using static Korvo.Remote.RemoteEventName;

/// <summary>Battles as a client receives them, also with interruptions.</summary>
public sealed class BattleSocketTests() : ServerFixture(BuiltContent.Game)
{
    const string First = "camp_1_1";

    /// <summary>All of them take part in the first battles.</summary>
    const int HeroesOfNewPlayer = 3;

    /// <summary>
    /// Only the first entry of the price is read. The tests subtract it from the food, so this
    /// entry has to be the food.
    /// </summary>
    static long Price => BuiltContent.Game.Config.GetMission(First).Price[0].Value;

    [Fact]
    public void A_three_round_battle_sends_all_events_and_snapshots_in_order()
    {
        LoadSavedGame("late");
        // The heroes have to survive all rounds, because a defeat would cut the expected sequence
        // of events short.
        RunTurn(Ada, turn => turn.MakeHeroesUnbeatable());
        var fight = Start("camp_3_8");
        Assert.Equal(BattleType.PVE, fight.Invite.Type);
        Assert.Equal("Scene_BattleArena_Peaks", fight.Invite.SceneId);
        Assert.Equal("great_boulder.name", fight.Invite.BossName);
        Assert.Equal(
            RunTurn(Ada, turn => turn.Account.Heroes.Count(hero => hero.IsAvailable)),
            fight.PlayerState.Units.Count
        );
        Assert.NotEmpty(fight.LastUpdate.entities);
        fight.PlayToTheEnd();

        var snapshots = fight.Snapshots;
        // Replies to requests are left out, so only what the server sends by itself remains. The
        // prefix is cut off, which turns "battle_new_round" into "new_round".
        var eventNames = fight
            .Socket.ReceivedEvents.Where(e => e.name != "callback")
            .Select(e =>
                e.name == "battle" ? $"{Json.Read<BattleUpdateModel>(e.data).status}" : e.name["battle_".Length..]
            );
        // Each snapshot is listed by its status. "private" is the player's own state.
        const string round = "(WaitingForOpponent private )+UpdateStart (Update private )+(UpdateEnd private ){2,}";
        // The pattern of a round occurs once, and twice more after new_round, which makes three
        // rounds. UpdateStart and End are the only snapshots without a private state after them,
        // and each round has at least two snapshots with UpdateEnd.
        Assert.Matches($"^{round}(new_round {round}){{2}}activity_log End finish$", string.Join(' ', eventNames));
        BattleStatus[] statuses = [WaitingForOpponent, UpdateStart, Update, UpdateEnd, End];
        Assert.Equal([20, 25, 30, 34, 40], statuses.Select(status => (int)status)); // their numbers in the protocol
        // The ids have to be 1, 2, 3 and so on across all rounds, so a lost, repeated or swapped
        // snapshot is noticed.
        Assert.Equal(Enumerable.Range(1, snapshots.Count), snapshots.Select(snapshot => snapshot.StepId));

        // Each round has its own enemies.
        var firstEnemies = snapshots.SelectMany(snapshot => snapshot.entities.Where(e => e.TeamId == 2).Take(1));
        // One enemy is taken from each snapshot. If a round reused the enemies of the round
        // before, fewer than three different ids would remain.
        Assert.Equal(3, firstEnemies.DistinctBy(enemy => enemy.Id).Count());

        // Compares each snapshot with the next one by the numbers of their statuses. A pair such
        // as UpdateEnd (34) and WaitingForOpponent (20) is skipped, because units may appear or
        // change places freely between rounds and during the placement.
        var steps = snapshots.Zip(snapshots.Skip(1)).Where(pair => pair.Second.status > WaitingForOpponent);
        foreach (var (before, after) in steps)
            CheckStep(before, after);
    }

    /// <summary>Checks the reasons for all changes of units, because the client relies on them.</summary>
    static void CheckStep(BattleUpdateModel before, BattleUpdateModel after)
    {
        // A lookup gives an empty group for a unit that was not hit, so Contains can be asked for
        // any id.
        var hits = after.fire.SelectMany(fire => fire.dmgs).ToLookup(hit => hit.Target);
        var units = after.entities.FindAll(entity => entity.Type == "battle_unit");
        // Two living units never share a cell, but a dead one may lie where another unit stands.
        Assert.Distinct(units.Where(unit => unit.Health > 0).Select(unit => unit.Position));
        // The first snapshot of a fight is checked only for shared cells. The comparison with the
        // placement before it is left out.
        if (after.status == UpdateStart)
            return;
        foreach (var was in before.entities.Where(entity => entity.Type == "battle_unit"))
        {
            // Single also demands that dead units stay in the list, as nobody may vanish during a
            // fight.
            var now = units.Single(unit => unit.Id == was.Id);
            Assert.True(now.Health == was.Health || hits.Contains(now.Id), "Health has changed without a hit.");
            // This holds in both directions: a unit without health is in the state die, and a unit
            // in that state has no health.
            Assert.Equal(now.Health == 0, now.State == UnitState.die);
            if (now.Position == was.Position)
                continue;
            // A unit that is pushed, or carried by one of these auras, does not walk by itself. It
            // is exempt from the limits on state and distance below, but it too may move only
            // after a snapshot with the status Update.
            bool isTaken =
                now.State == UnitState.push
                || now.Auras.Any(aura => aura.Tag is AuraTags.Hook or AuraTags.Jump or AuraTags.Teleport);
            Assert.Equal(Update, before.status);
            if (isTaken)
                continue;
            Assert.True(now.State is UnitState.walk or UnitState.die, $"The unit moves in the state {now.State}.");
            // A diagonal step is about 1.41 long and is allowed. Two cells in a straight line are
            // 2 and would fail.
            Assert.InRange(Vector2.Distance(now.Position, was.Position), 0, 1.5f);
        }
        // An attack with a casting time must have been visible one snapshot earlier, either as a
        // cast with two updates left or as the CastId of a unit. Attacks with castUpdates of 0
        // need no such announcement.
        foreach (var fire in after.fire.Where(fire => fire.castUpdates > 0))
            Assert.True(
                before.cast.Exists(cast => cast.uid == fire.uid && cast.remainCastUpdates == 2)
                    || before.entities.Exists(e => e.CastId == fire.uid),
                $"No unit was casting {fire.uid}."
            );
    }

    [Fact]
    public void A_victory_updates_the_missions_and_then_shows_the_result()
    {
        Start().PlayToTheEnd();

        // Other events are ignored. Comparing the whole list checks the order and also that each
        // of the two comes exactly once.
        var news = Ada.TakeEventNames().Where(name => name is "missions_update" or "battle_result");
        Assert.Equal(["missions_update", "battle_result"], news);

        var result = Json.Read<BattleResultModel>(Ada.GetLastPush(battle_result));
        Assert.Equal("Win", result.Status);
        Assert.Equal(First, result.MissionId);
        Assert.Equal(HeroesOfNewPlayer, result.UnitExps.Count);
    }

    [Fact]
    public void A_victory_is_paid_for_and_rewarded_only_once()
    {
        // Both amounts are read before Start, because the price is taken when the battle begins.
        long food = GetAmount("food");
        long coins = GetAmount("soft");
        var fight = Start();
        fight.PlayToTheEnd();

        // The player tries to give up the battle that is over, waits, and signs in again.
        Assert.Equal("error_battle_over", fight.SendEvent(battle_leave));
        fight.WaitSteps(20);
        string[] news = Ada.TakeEventNames();
        Assert.Single(news, "missions_update");
        Assert.Single(news, "battle_result");
        Assert.Equal(GameScene.TOWN, GetScene(SignIn("ada")));

        var result = Json.Read<BattleResultModel>(Ada.GetLastPush(battle_result));
        // Single also fails if the reward lists the coins in two entries, so the sum below cannot
        // miss a part.
        long coinsInReward = result.Reward.Single(item => item.TemplateId == "soft").Count;
        Assert.Equal(food - Price, GetAmount("food"));
        Assert.Equal(coins + coinsInReward, GetAmount("soft"));
    }

    [Fact]
    public void A_player_who_signs_in_after_a_finished_battle_starts_in_the_town()
    {
        Start().PlayToTheEnd();
        Assert.Equal(GameScene.TOWN, GetScene(SignIn("ada")));
    }

    [Fact]
    public void A_battle_chest_contains_the_materials_won_with_it()
    {
        // This mission gives a chest and herbs. Other chests of this kind contain no herbs.
        LoadSavedGame("late");
        Start("camp_1_5").PlayToTheEnd();
        Assert.Equal("chest_wood", Json.Read<BattleResultModel>(Ada.GetLastPush(battle_result)).Lootbox.Id);
        string chestContent = Ada.GetLastPush(reward); // The server opens chests at once.
        // The quotes are part of the search, so a longer id that merely contains these letters
        // does not match.
        Assert.Contains("\"herb\"", chestContent);
    }

    [Fact]
    public void Invalid_battle_requests_are_refused_and_the_battle_continues()
    {
        LoadSavedGame("late");
        var fight = Start();
        // The saved game has to provide at least five heroes, because own[1..5] is used below.
        string[] own = [.. fight.PlayerState.Units.Select(hero => hero.Id)];
        // No hero has been placed yet, so the first unit on the field is an enemy.
        string enemy = fight.LastUpdate.entities[0].Id;
        Assert.Equal("error_battle_no_heroes", fight.SendEvent(battle_ready_match));
        Assert.Equal("ok", fight.PlaceUnit(own[0], 1, 1));
        // The cell (1, 1) is free on the map but taken by own[0]. The extreme numbers have to be
        // refused like any other bad cell, without an overflow or an exception.
        var badCells = new[] { (-1, -1), (1, 1), (5, 3), (10, 1), (0, 0), (1, 8), (int.MaxValue, int.MinValue) };
        foreach (var (x, y) in badCells)
            Assert.Equal("error_battle_cell", fight.PlaceUnit(own[1], x, y));
        // In the swap, the first id is valid and only the second one is wrong, so both ids have to
        // be checked.
        foreach (string uid in new[] { null, "", enemy })
            Assert.All(
                new[] { fight.PlaceUnit(uid, 2, 2), fight.MoveUnit(uid, 2, 2).Error, Remove(uid), Swap(own[0], uid) },
                AssertUnknownUnit
            );
        // The hero belongs to the player but is not on the field yet, and for a move that counts
        // as unknown.
        AssertUnknownUnit(fight.MoveUnit(own[1], 2, 2).Error);

        // The fourth hero is being dragged to replace the first one.
        Assert.Equal(
            ["ok", "ok", "ok", "error_battle_too_many"],
            own[1..5].Select((uid, i) => fight.PlaceUnit(uid, 0, 2 + i))
        );
        // A fourth hero may stand on the field during the placement, but the round does not start
        // until one of them is gone.
        Assert.Equal("error_battle_too_many", fight.SendEvent(battle_ready_match));
        // The hero own[3] was placed at (0, 4), with i = 2 above, and now trades places with
        // own[0] at (1, 1). Removing own[0] afterwards leaves three heroes and keeps own[3] at (1,
        // 1), which is checked below.
        Assert.Equal("ok", Swap(own[3], own[0]));
        Assert.Equal("ok", Swap(own[1], own[1]));
        Assert.Equal("ok", Remove(own[0]));
        Assert.Equal(new(1, 1), fight.WaitSteps(1).LastUpdate.entities.Single(entity => entity.Id == own[3]).Position);
        // A hero who is removed from the field can be placed again.
        Assert.Contains(fight.PlayerState.Units, hero => hero.Id == own[0]);

        fight.StartRound();
        // The same requests were answered by other errors, or accepted, during the placement. In
        // the fight, the phase alone decides.
        Assert.All(
            new[]
            {
                fight.PlaceUnit(own[0], 2, 2),
                fight.MoveUnit(own[1], 2, 2).Error,
                Remove(own[1]),
                Swap(own[1], own[2]),
                fight.SendEvent(battle_ready_match),
            },
            error => Assert.Equal("error_battle_phase", error)
        );
        // Reaching the end shows that the refused requests did not stop the battle, and the empty
        // log shows that none of them left an entry on the server.
        fight.WaitForStatus(End);
        Assert.Empty(Server.Log);

        string Remove(string uid) => fight.Socket.SendRequest(battle_unit_del, new RemoveUnitModel { Uid = uid }).Error;
        string Swap(string uid, string other) =>
            fight.Socket.SendRequest(battle_units_swap, new SwapUnitsModel { Uid1 = uid, Uid2 = other }).Error;
        static void AssertUnknownUnit(string error) => Assert.Equal(ServerError.ERROR_UNIT_NOT_FIND, error);
    }

    [Fact]
    public void Moving_a_hero_returns_his_path_from_his_target_back_to_himself()
    {
        var fight = Start();
        string hero = RunTurn(Ada, turn => turn.GetHero("hero_5").Id);
        fight.PlaceUnit(hero, 0, 1);

        // The reply shows how he will walk to an enemy when the fight starts.
        Vector2 newCell = new(2, 6);
        // The path is listed backwards: its first cell is next to the target, and its last one is
        // the new cell of the hero.
        var way = fight.MoveUnit(hero, 2, 6);
        Assert.Equal(newCell, way.StartPos);
        Assert.Equal(newCell, way.PositionPath[^1]);
        var enemy = fight.LastUpdate.entities.Single(entity => entity.Id == way.TargetUnitId);
        // A distance of exactly 1 means that the path ends beside the enemy, neither on his cell
        // nor diagonally to it, which would be about 1.41.
        Assert.Equal(1, Vector2.Distance(way.PositionPath[0], enemy.Position));
        Assert.All(
            way.PositionPath,
            cell =>
            {
                // The map is indexed by x first and then by y.
                var type = (CellType)fight.Invite.Map[(int)cell.X][(int)cell.Y];
                Assert.False(type is CellType.Blocked or CellType.BlockedButHole);
            }
        );
    }

    [Fact]
    public void A_battle_invitation_works_once_and_only_unmodified()
    {
        Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = First });
        Ada.WaitForEvents();

        // Before she has entered the battle, it does not exist for her other requests.
        Assert.Equal("error_battle_over", Ada.SendRequest(battle_ready, new BattleReady()).Error);

        // A wrong key, a wrong player and a missing player all give the same error, while an
        // unknown battle gives another. None of these attempts may use up the invitation, because
        // the real one has to work afterwards.
        Assert.Equal("error_battle_key", EnterAfter(invite => invite.InviteKey = "0123"));
        Assert.Equal("error_battle_key", EnterAfter(invite => invite.PlayerId = $"{Bob.Player.ID}"));
        Assert.Equal("error_battle_key", EnterAfter(invite => invite.PlayerId = null));
        Assert.Equal("error_battle_over", EnterAfter(invite => invite.BattleId = "another"));

        // The real invitation works, but not a second time.
        var fight = new BattleTestClient(Server, Ada);
        Assert.Equal("error_battle_key", EnterAfter(invite => { }));
        fight.PlayToTheEnd();

        string EnterAfter(Action<ServerInviteCallbackModel> change)
        {
            // The invitation is parsed anew for each attempt, so a change never reaches the next
            // one.
            var invite = Json.Read<ServerInviteCallbackModel>(Ada.GetLastPush(battle_invite));
            change(invite);
            // Each attempt uses a connection of its own. IsType accepts only the exact type, so a
            // successful entry, which returns a derived model, would fail here instead of passing
            // with some error text.
            return Assert.IsType<RemoteModel>(BattleTestClient.EnterBattle(new(Server), invite)).Error;
        }
    }

    /// <summary>
    /// Follows one request through the life of a battle. Before the fight it can be repeated and
    /// leads to the same battle, from the first round on it is refused, and it is accepted again
    /// once the defeat has been recorded.
    /// </summary>
    [Fact]
    public void A_labyrinth_battle_cannot_be_restarted_to_undo_wounds()
    {
        LoadSavedGame("late");
        string cell = RunTurn(
            Ada,
            turn =>
            {
                // The place has to be selected within the turn before its battle can be requested.
                // Its id is then used as the id of the mission.
                var run = turn.Account.Labyrinth;
                var place = run.Places.Find(place => place.Kind == LayrinthCellType.battle);
                run.SelectCell(place);
                return place.Id;
            }
        );
        string StartLabyrinthBattle() =>
            Ada.SendRequest(try_battle_labyrinth_start, new TryBattleStartData { MissionId = cell }).Error;

        // Returns only the id of the battle, because that shows whether a repeated request has
        // created a second one.
        string Invited() => Json.Read<ServerInviteCallbackModel>(Ada.WaitForPush(battle_invite)).BattleId;

        Assert.Equal("ok", StartLabyrinthBattle());
        string begun = Invited();
        // The request can be repeated, in case its reply was lost.
        Assert.Equal("ok", StartLabyrinthBattle());
        Assert.Equal(begun, Invited());
        new BattleTestClient(Server, Ada).StartRound();
        Assert.Equal("error_already_in_battle", StartLabyrinthBattle());

        // Starting another battle does not help, as long as the heroes' wounds are not saved.
        Assert.Equal("ok", Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = First }).Error);
        // The other mission was accepted, but the labyrinth battle has not been closed yet. The
        // refusal therefore lasts until the server has made further steps.
        Assert.Equal("error_already_in_battle", StartLabyrinthBattle());

        // By now, the first battle has ended as a defeat, and the wounds are saved.
        Server.Step(TimeSpan.FromSeconds(5));
        Assert.Equal("ok", StartLabyrinthBattle());
    }

    [Theory, InlineData(Init), InlineData(WaitingForOpponent), InlineData(Update)]
    public void A_battle_continues_after_the_player_reconnects(BattleStatus phase)
    {
        long food = GetAmount("food");
        Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = First });

        // In the phase Init, the player has an invitation, but has not entered the battle.
        int lastStep = 0;
        // Without an earlier connection there was no snapshot, so lastStep stays 0 and the first
        // one to arrive has the id 1.
        if (phase != Init)
        {
            var lost = new BattleTestClient(Server, Ada);
            if (phase == Update)
                lost.StartRound().WaitSteps(30);
            else
                lost.PlaceUnit(lost.PlayerState.Units[0].Id, 1, 1);
            // Only the battle connection is lost. Ada's own connection stays open, unlike in
            // CloseGame.
            lost.Socket.Dispose();
            lastStep = lost.LastUpdate.StepId;
        }
        // A minute is well below the ten minutes after which a battle counts as abandoned.
        Server.Step(TimeSpan.FromMinutes(1));

        var back = SignIn("ada");
        Assert.Equal(GameScene.BATTLE, GetScene(back));
        var fight = new BattleTestClient(Server, back);
        // Had the battle gone on during the minute without a connection, the id would be far
        // higher. The single step belongs to the return.
        Assert.Equal(lastStep + 1, fight.LastUpdate.StepId);

        // Before the fight, he places all heroes, even one that he had placed already.
        int heroesToPlace = phase == Update ? 0 : HeroesOfNewPlayer;
        Assert.Equal(heroesToPlace, fight.PlayerState.Units.Count);

        fight.PlayToTheEnd();
        Assert.Single(back.TakeEventNames(), "battle_result");
        Assert.Equal(food - Price, GetAmount("food"));
        Assert.Equal(MissionState.Complete, RunTurn(Ada, turn => turn.Account.GetMissionState(First)));
    }

    [Fact]
    public void Heroes_can_still_be_placed_a_day_after_the_game_was_closed()
    {
        long food = GetAmount("food");
        var fight = Start();
        // All units are unhurt here, so the comparison after the restart also proves that the
        // enemies come back with full health.
        Assert.All(fight.LastUpdate.entities, unit => Assert.Equal(unit.HealthMax, unit.Health));
        CloseGame(fight, pause: TimeSpan.FromDays(1));

        var back = SignIn("ada");
        Assert.Equal(GameScene.BATTLE, GetScene(back));
        Assert.Equal(food - Price, GetAmount(back, "food"));

        // The battle is paused until the client has loaded the arena.
        Server.Step(TimeSpan.FromSeconds(5));
        var resumed = new BattleTestClient(Server, back);
        Assert.Equal(fight.LastUpdate.StepId + 1, resumed.LastUpdate.StepId);
        // The ids are compared along with the health, so the same enemies have to return in the
        // same order.
        Assert.Equal(GetHealthOfUnits(fight.LastUpdate), GetHealthOfUnits(resumed.Snapshots[0]));
        Assert.Equal(HeroesOfNewPlayer, resumed.PlayerState.Units.Count);

        resumed.PlayToTheEnd();
        Assert.Single(back.TakeEventNames(), "battle_result");
    }

    [Theory, InlineData(Update), InlineData(UpdateEnd)] // during the fight, and when it was just won
    public void A_fight_goes_on_where_it_stopped_when_the_game_was_closed(BattleStatus phase)
    {
        long food = GetAmount("food");
        // The 60 steps come first so that somebody is already wounded. Waiting for Update alone
        // could stop at the very start of the fight, when nothing would show whether wounds are
        // kept.
        var fight = Start().StartRound().WaitSteps(60).WaitForStatus(phase);
        Assert.Contains(fight.LastUpdate.entities, unit => unit.Health < unit.HealthMax); // Some are wounded.
        CloseGame(fight, pause: TimeSpan.FromDays(1));

        var back = SignIn("ada");
        Assert.Equal(GameScene.BATTLE, GetScene(back));
        Assert.Equal(food - Price, GetAmount(back, "food")); // She has paid only once.

        // The battle is paused until the client has loaded the arena.
        Server.Step(TimeSpan.FromSeconds(5));
        var resumed = new BattleTestClient(Server, back);

        // The fight has gone on for a single step, in which nobody was hit.
        Assert.Equal(fight.LastUpdate.StepId + 1, resumed.LastUpdate.StepId);
        // Every snapshot since the return is compared, so healing or new enemies after the restart
        // would be noticed.
        Assert.All(
            resumed.Snapshots,
            snapshot => Assert.Equal(GetHealthOfUnits(fight.LastUpdate), GetHealthOfUnits(snapshot))
        );
        Assert.Empty(resumed.PlayerState.Units); // All heroes are already on the field.

        resumed.PlayToTheEnd();
        Assert.Single(back.TakeEventNames(), "battle_result");
    }

    /// <summary>
    /// The pairs keep the order of the units, so comparing two results also compares that order.
    /// </summary>
    static IEnumerable<(string, int)> GetHealthOfUnits(BattleUpdateModel update) =>
        update.entities.Select(unit => (unit.Id, unit.Health));

    /// <summary>Disconnects the player, which saves the battle, and restarts the server after a pause.</summary>
    void CloseGame(BattleTestClient fight, TimeSpan pause)
    {
        // Both connections have to be closed, and the server needs a step to notice it and save
        // the battle before the restart. Without the save, the restart would count as a crash and
        // the battle would be refunded.
        fight.Socket.Dispose();
        Ada.Dispose();
        Server.Step();
        RestartServer(pause);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_battle_is_refunded_after_a_server_crash_but_lost_if_the_player_abandons_it(bool hasCrashed)
    {
        long food = GetAmount("food");
        // Only the battle connection is closed. Ada stays signed in, so the battle has not been
        // saved when the server crashes.
        Start().StartRound().WaitSteps(10).Socket.Dispose();
        if (hasCrashed)
            RestartServer(); // The payment was saved at once, but a battle is saved only when its player signs out.
        else
            Server.Step(TimeSpan.FromMinutes(11)); // After ten minutes, the battle counts as abandoned.

        // The second sign-in changes nothing, so there is only one refund.
        Assert.Equal(GameScene.TOWN, GetScene(SignIn("ada")));
        Assert.Equal(GameScene.TOWN, GetScene(SignIn("ada")));
        // After a crash the price is given back, so the food is the same as before. An abandoned
        // battle keeps the price.
        Assert.Equal(hasCrashed ? food : food - Price, GetAmount("food"));
        // In both cases the mission is not completed and can be played again.
        Assert.Equal(MissionState.Active, RunTurn(Ada, turn => turn.Account.GetMissionState(First)));
    }

    [Theory, InlineData(WaitingForOpponent, "Lose"), InlineData(Update, "Lose"), InlineData(UpdateEnd, "Win")]
    public void Giving_up_loses_a_battle_unless_it_is_already_won(BattleStatus phase, string outcome)
    {
        // In the first case she gives up before any hero is placed. In the others the round is
        // started first, and UpdateEnd means that the enemies are already beaten, so leaving no
        // longer costs the victory.
        var fight = Start();
        if (phase != WaitingForOpponent)
            fight.StartRound().WaitForStatus(phase);

        Assert.Equal("ok", fight.SendEvent(battle_leave));
        fight.WaitForStatus(End);
        Assert.Single(Ada.TakeEventNames(), "battle_result");
        Assert.Equal(outcome, Json.Read<BattleResultModel>(Ada.GetLastPush(battle_result)).Status);
    }

    [Fact]
    public void Giving_up_removes_all_auras_from_the_units()
    {
        LoadSavedGame("late");
        var fight = Start("camp_3_8").StartRound();
        // The steps are made one at a time, because an aura may last only briefly. The loop also
        // ends after 100 steps without one, so the check after it is needed.
        for (int i = 0; i < 100 && !HasAuras(fight.LastUpdate); i++)
            fight.WaitSteps(1);
        Assert.True(HasAuras(fight.LastUpdate), "No unit has an aura yet.");

        fight.SendEvent(battle_leave);
        Assert.False(HasAuras(fight.WaitForStatus(End).LastUpdate), "An aura was not removed.");

        static bool HasAuras(BattleUpdateModel step) => step.entities.Exists(who => who.Auras.Length > 0);
    }

    [Fact]
    public void Only_an_accepted_new_battle_silently_ends_the_old_one()
    {
        var old = Start().StartRound();
        // The refused request must not touch the running battle, so its status is checked after
        // five more steps.
        Assert.Equal(
            "error_mission_locked",
            Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_2" }).Error
        );
        Assert.Equal(Update, old.WaitSteps(5).LastUpdate.status);

        // The 20 steps give the old battle time to send a result, if it still did so.
        var next = Start().WaitSteps(20);
        Ada.WaitForEvents();
        Assert.DoesNotContain("battle_result", Ada.ReceivedEvents.Select(message => message.name));

        // The new battle waits for the heroes. The old one, in which they were already fighting, no longer exists.
        Assert.All(next.Snapshots, snapshot => Assert.Equal(WaitingForOpponent, snapshot.status));
        Assert.True(old.Socket.IsClosed);
        RunTurn(
            Ada,
            turn =>
            {
                // Both battles belong to the same mission, so a search for unfinished battles of
                // this mission would find the old one first if it were still kept.
                var newBattle = turn.Server.Battles.FindCurrentBattle(turn.Player);
                var oldestBattle = turn.Server.Battles.FindUnfinishedBattle(turn.Player, First);
                Assert.Same(newBattle, oldestBattle);
            }
        );
    }

    /// <summary>
    /// Without premium, any wish gives the normal speed. With premium, 2 and 3 are accepted, while
    /// 4 and -1 are out of range and give 1.
    /// </summary>
    [
        Theory,
        InlineData(false, 3, 1),
        InlineData(true, 2, 2),
        InlineData(true, 3, 3),
        InlineData(true, 4, 1),
        InlineData(true, -1, 1)
    ]
    public void Premium_speeds_up_the_fight_but_not_the_placement(bool isPremium, int asked, int speed)
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.Account.Info.IsPremium = isPremium;
            }
        );
        var fight = Start();
        fight.Socket.SendRequest(battle_play_speed, new ChangeBattleSpeed(asked));
        // The speed has already been requested, but the placement still runs with ten steps in a
        // second.
        Assert.Equal(10, StepsInASecond());
        fight.StartRound().WaitForStatus(Update);
        // At speed 3, the same wait brings 30 steps instead of 10.
        Assert.Equal(10 * speed, StepsInASecond());
        Assert.Equal(speed, fight.LastUpdate.PlaySpeed);

        // The operands are evaluated from left to right, so the old id is read before the wait.
        // From step 12 to step 42 this gives -12 + 42 = 30. Swapping the two operands would always
        // give 0.
        int StepsInASecond() => -fight.LastUpdate.StepId + fight.WaitSteps(10).LastUpdate.StepId;
    }

    [Fact]
    public void The_chosen_battle_speed_is_kept_after_a_restart_and_in_the_next_battle()
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.Account.Info.IsPremium = true; // Only premium players can speed up a fight.
                // Premium has to last longer than the pause of one minute, or the speed would be
                // lost for another reason than the restart.
                turn.Account.Info.PremiumEnd = turn.UnixNow + 3600;
            }
        );
        var fight = Start();
        fight.Socket.SendRequest(battle_play_speed, new ChangeBattleSpeed(3));
        fight.StartRound().WaitForStatus(Update);
        CloseGame(fight, pause: TimeSpan.FromMinutes(1));

        var back = SignIn("ada");
        var resumed = new BattleTestClient(Server, back);
        // No speed has been requested since the restart, so the value comes from what was saved.
        Assert.Equal(3, resumed.LastUpdate.PlaySpeed);

        // A new battle replaces the one that still goes on.
        back.SendRequest(try_battle_start, new TryBattleStartData { MissionId = First });
        // The new battle has to take over the speed as well, again without a request.
        var next = new BattleTestClient(Server, back);
        Assert.Equal(3, next.LastUpdate.PlaySpeed);
    }

    [Fact]
    public void In_a_duel_players_place_only_their_own_heroes_on_their_own_side()
    {
        BeginDuel();
        var ada = new BattleTestClient(Server, Ada);
        var bob = new BattleTestClient(Server, Bob);
        Assert.Equal(BattleTeamEnum.TEAM_TWO, bob.Invite.Team);

        // Ada's side is on the left. The cell is still free.
        string heroOfBob = bob.PlayerState.Units[0].Id;
        // The cell is refused because of its side, as nobody stands there yet.
        Assert.Equal("error_battle_cell", bob.PlaceUnit(heroOfBob, 1, 1));

        ada.StartRound(); // She places her heroes.
        // Bob's connection has to receive a new snapshot first. He has placed nobody, so the first
        // unit in it is Ada's.
        bob.WaitSteps(1);
        string heroOfAda = bob.LastUpdate.entities[0].Id;
        // Bob can see this id in his own snapshot, but that does not let him place the hero.
        Assert.Equal(ServerError.ERROR_UNIT_NOT_FIND, bob.PlaceUnit(heroOfAda, 10, 1));
    }

    [Fact]
    public void After_the_placement_time_a_duel_starts_and_both_players_see_the_same()
    {
        BeginDuel();
        var ada = new BattleTestClient(Server, Ada);
        var bob = new BattleTestClient(Server, Bob);

        // Ada is ready, but Bob still has five seconds to place his heroes.
        int stepsToWait = (BuiltContent.Game.Tables.Battle.PlacingSeconds - 5) * Fight.StepsPerSecond;
        // The wait ends five seconds before the placement time does, so one ready player alone
        // does not start the fight.
        Assert.Equal(WaitingForOpponent, ada.StartRound().WaitSteps(stepsToWait).LastUpdate.status);

        // He places nobody, so the server does it for him.
        var fighters = ada.WaitForStatus(UpdateStart).LastUpdate.entities;
        // Three heroes for each side make six, although only Ada has placed hers.
        Assert.Equal(2 * HeroesOfNewPlayer, fighters.Count);

        // Both players' heroes can have the same ids. So each client gets those of the opponent with a prefix.
        Assert.Distinct(fighters.Select(hero => hero.Id));
        string endForAda = ada.WaitForStatus(End).Socket.GetLastReceived(battle);
        string endForBob = bob.WaitSteps(1).Socket.GetLastReceived(battle); // Nothing comes after the end.
        // The prefix marks the heroes of the other player, so it is on different units in the two
        // messages. Without it, both have to be the same text.
        Assert.Equal(endForAda.Replace("rival-", ""), endForBob.Replace("rival-", ""));

        string[] results = [GetResult(Ada), GetResult(Bob)];
        // The results are sorted, so the test does not depend on who wins, only on there being one
        // winner and one loser.
        Assert.Equal(["Lose", "Win"], results.Order());

        static string GetResult(TestClient player) =>
            Json.Read<BattleResultModel>(player.WaitForPush(battle_result)).Status;
    }

    [Fact]
    public void A_player_who_reconnects_to_a_duel_must_place_the_heroes_again()
    {
        BeginDuel();
        new BattleTestClient(Server, Ada).StartRound().Socket.Dispose(); // She has placed her heroes, and leaves.
        // The server needs a step to notice the closed connection before she returns.
        Server.Step();

        var back = new BattleTestClient(Server, SignIn("ada"));
        Assert.Empty(back.LastUpdate.entities);

        // The fight starts when both players have placed their heroes.
        Assert.Equal(WaitingForOpponent, back.StartRound().LastUpdate.status);
        new BattleTestClient(Server, Bob).StartRound();
        // The status UpdateStart lasts for a single snapshot, so two steps are enough to get past
        // it.
        Assert.Equal(Update, back.WaitSteps(2).LastUpdate.status);
    }

    /// <summary>
    /// Creates the duel directly within a turn of Ada, with the parties of both players and without
    /// a request from a client. The fixed seed keeps the random choices of the plan the same in
    /// each run.
    /// </summary>
    void BeginDuel() =>
        RunTurn(
            Ada,
            turn =>
                turn.StartBattle(
                    turn.Content.CreateBattlePlan(
                        BattleType.DUEL,
                        turn.CreateParty(),
                        turn.ForPlayer(Bob.Player.ID).CreateParty(),
                        "duel",
                        seed: 5
                    )
                )
        );

    [Fact]
    public void Auto_battles_cost_food_and_are_won_as_often_as_displayed()
    {
        LoadSavedGame("late");
        var levels = BuiltContent.Game.Config.MapRegions[0].Campaign[0].MissionInfos;
        var mission = levels.Find(level => level.Id == "grind_wood_1");
        // The lowest rating that allows the auto battle serves as the measure for an even fight.
        int even = mission.MinRatingForAutoBattle;
        // Of 40 battles, a squad with half of this power wins none, an even one about half, and a stronger one all.
        foreach (var (power, least, most) in new[] { (even / 2, 0, 0), (even, 12, 28), (even * 5 / 4, 40, 40) })
        {
            // The first hero carries the whole power and all others have 0, so the rating of the
            // squad is exactly the wanted number, whatever the saved game contains.
            RunTurn(
                Ada,
                turn => turn.Account.Heroes.ForEach(hero => hero.Rating = hero == turn.Account.Heroes[0] ? power : 0)
            );
            // Each count plays 40 real auto battles. For the even squad, 12 to 28 victories, or 30
            // to 70 percent, leave room for chance.
            Assert.InRange(Enumerable.Range(0, 40).Count(_ => Wins()), least, most);
        }
        // The first mission offers no auto battle, so the request is refused even for this strong
        // squad.
        Assert.Equal(
            "error_no_auto_battle",
            Ada.SendRequest(run_auto_battle, new TryAutoBattleStartData { MissionId = First }).Error
        );

        // Plays one auto battle, checks its payment and reward, and returns whether it was won.
        bool Wins()
        {
            // Both kinds of price are granted before each battle, so that 120 battles in a row do
            // not run out of food.
            RunTurn(
                Ada,
                turn => turn.GrantBeyondLimits(mission.AutoBattlePrice.Concat(mission.AutoBattlePricePremium))
            );
            // Read after the grant, because otherwise the granted food could hide the price.
            var food = GetAmount("food");
            var coins = GetAmount("soft");
            Assert.Equal(
                "ok",
                Ada.SendRequest(run_auto_battle, new TryAutoBattleStartData { MissionId = mission.Id }).Error
            );
            var result = Json.Read<BattleResultModel>(Ada.WaitForPush(battle_result));
            bool isWon = result.Status == "Win";
            Assert.True(result.IsAutoBattle, "The result is not from an auto battle.");
            Assert.True(GetAmount("food") < food, "The auto battle costs no food.");
            // Coins must increase after a victory and must not increase after a defeat.
            Assert.Equal(isWon, GetAmount("soft") > coins);
            return isWon;
        }
    }

    /// <summary>
    /// The request has to be accepted first, because the battle connection enters with the
    /// invitation that it brings to Ada. A refused mission therefore fails here and not later in
    /// the test.
    /// </summary>
    BattleTestClient Start(string mission = First)
    {
        Assert.Equal("ok", Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = mission }).Error);
        return new(Server, Ada);
    }

    /// <summary>
    /// Reads the last scene sent to the player, which after a sign-in tells whether the client
    /// opens the town or returns to a battle.
    /// </summary>
    static GameScene GetScene(TestClient player) =>
        Json.Read<InitialGameSceneDTO>(player.GetLastPush(game_scene)).Scene;
}

/*
 * Fights battles against the local server, then opens the replay list and watches them again
 * through the real screens. RecordBattle plays a mission and keeps the server's snapshots;
 * WatchReplay starts the first playback and returns once the battle screen is up. The main test
 * compares those snapshots with the ones that the server sends for the replay, and then with what
 * the client shows round by round. Other tests cover leaving a replay, going back while it loads,
 * failed replies and the titles of list entries, partly with faked replays instead of fought
 * battles.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.Game.Replay;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using Korvo.UI.Window;

/// <summary>Records a real battle from the connection, and plays it again from the list.</summary>
public sealed class ReplayTests
{
    /// <summary>Plays the mission with a spell in every round, and opens the list of replays.</summary>
    /// <returns>The snapshots of the battle, without those of the preparations.</returns>
    static List<BattleUpdateModel> RecordBattle(Driver game, string mission)
    {
        // The handler below fills this list while the battle runs, so it must be subscribed before
        // StartBattle, or the first snapshots would be missing.
        List<BattleUpdateModel> updates = [];
        var server = game.Pair.Server;
        game.MakeHeroesUnbeatable();
        server.EventSent += message =>
        {
            // Other messages are skipped by name before their data is parsed. The pattern then
            // drops the steps in which the server still waits for the opponent, and also a null
            // result.
            if (
                message.name == "battle"
                && Json.Read<BattleUpdateModel>(message.data) is { status: not BattleStatus.WaitingForOpponent } step
            )
                updates.Add(step);
        };
        game.StartBattle(mission);
        // The number of rounds is not fixed here: each pass plays one round with its spell, until
        // the result is shown.
        while (!BattleActions.IsResultShown)
            game.PlaceHeroes().StartRound().CastSpell("spell_bomb_01", new GridPosition(8, 3)).WaitForRoundEnd();
        game.WaitForResult().ReturnToTown().SendUiMessage(ReplayViewController.OpenMessage);
        return updates;
    }

    /// <summary>
    /// Turns a step into text, so that two steps from different sources compare by value. It covers
    /// the step id, status, hits, and the health and position of each entity. Other fields, such as
    /// the gear, are not compared.
    /// </summary>
    static string DescribeHits(BattleUpdateModel step) =>
        $"{step.StepId} {step.status} {Json.Write(step.fire)} "
        + string.Join(' ', step.entities.Select(entity => $"{entity.Id}:{entity.Health}@{entity.Position}"));

    /// <summary>
    /// Returns as soon as the battle screen is current, so that callers can observe the playback
    /// from its start.
    /// </summary>
    static Driver WatchReplay(Driver game) =>
        game.TapWithoutWaiting("Watch").WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the replay");

    [Fact]
    public void A_replay_shows_all_rounds_and_gives_no_reward() =>
        PlaySession.Late.Run(game =>
        {
            // Must not exceed the number of rounds fought in this mission, because First() throws
            // for a round without fight steps.
            const int rounds = 3;
            // The rounds take place on fields side by side. The camera is expected near X = 0 in
            // round 0, -26 in round 1 and -52 in round 2.
            const float distanceOfFields = 26;
            var recorded = RecordBattle(game, "camp_3_8");
            game.CheckScreen("replays of real battles");

            // The server simulates the battle again for the replay. The steps must be the same as in the battle.
            string id = game.GetService<ReplayList>().Replays[0].ServerId;
            // Declared outside the turn because the lambda assigns it, while the comparison
            // happens after the turn has ended.
            List<string> texts = [];
            game.Pair.RunTurn(turn =>
                texts = turn.ExecuteRequest<ReplayDataCallbackModel>(
                    RemoteEventName.replay_data,
                    new SimpleStringDto { Data = id }
                ).Updates
            );
            // The reply holds serialized messages of several kinds, so the battle steps are picked
            // by their type name before parsing. RecordBattle has already left out the waiting
            // steps; here those with the status Prepare are dropped, so that both sequences cover
            // the same part of the battle.
            var again = texts
                .Where(text => text.Contains(nameof(BattleUpdateModel)))
                .Select(Json.Read<BattleUpdateModel>)
                .Where(step => step.status != BattleStatus.Prepare);
            Assert.Equal(recorded.Select(DescribeHits), again.Select(DescribeHits));

            // Read after the recorded battle is over, so any difference at the end could only come
            // from the replay.
            long gold = game.GetService<PlayerCurrencies>().GoldCount;
            // Tapping the speed button doubles the time scale. The last assertion of the test
            // expects it to be back at 1 after the replay.
            WatchReplay(game).Wait(2).Tap("×1");
            Assert.Equal(2, Clock.TimeScale);
            for (int round = 0; round < rounds; round++)
            {
                // Both are taken from the recording, not from the replay, so the client is
                // measured against what the server sent in the real battle.
                var first = GetFightSteps(round).First();
                var last = GetFightSteps(round).Last();
                game.WaitUntil(() => PlacementActions.Battle.UpdateId.Value > first.StepId, "the first steps");
                // The camera may already have moved closer to the units.
                Assert.Equal(-distanceOfFields * round, Camera.Main.Transform.Position.X, 2f);
                Assert.Equal(BattleStatus.Update, PlacementActions.Battle.Status.Value);
                // With a last step of 200, for example, the screenshot is taken from step 190 on,
                // while units still fight. The checks below start from step 208, when the client
                // has surely passed the final fight step.
                game.WaitUntil(() => PlacementActions.Battle.UpdateId.Value >= last.StepId - 10, "the last attacks")
                    .CheckScreen($"replay round {round + 1}");
                game.WaitUntil(() => PlacementActions.Battle.UpdateId.Value >= last.StepId + 8, "the end of the round");

                // The units wear all of their gear, although only the first step of the replay contains it.
                Assert.All(
                    last.entities,
                    entity =>
                        Assert.Equal(
                            entity.VisualItemsData.Count,
                            PlacementActions
                                .Battle.AllEntities.Find(shown => shown.Id == entity.Id)
                                ?.VisualItemsData.Count
                        )
                );

                // The right units have survived, near the cells where the server ended the fight.
                var living = PlacementActions
                    .Battle.UnitsInBattle.Units.Values.Where(unit => unit.IsAlive.Value)
                    .ToDictionary(unit => unit.Uid);
                // Entities of other types may have health too, but they have no counterpart among
                // the living units of the client.
                var survivors = last.entities.FindAll(entity => entity is { Type: EntityTypes.Unit, Health: > 0 });
                // Sorting makes the comparison independent of order. It also has to come before
                // the distance check, which looks up each survivor by id and would throw for a
                // missing one.
                Assert.Equal(survivors.Select(entity => entity.Id).Order(), living.Keys.Order());
                Assert.All(
                    survivors,
                    entity =>
                        Assert.InRange(
                            Vector3.Distance(
                                PlacementActions.Grid.GetCellWorldPosition(entity.Position),
                                living[entity.Id].Position
                            ),
                            0,
                            0.8f
                        )
                );
            }

            game.WaitForResult().ExpectVisible("The end").CheckScreen("replay over").Tap("Leave").ReturnToTown();
            Assert.Equal(gold, game.GetService<PlayerCurrencies>().GoldCount);
            Assert.Equal(1, Clock.TimeScale);

            // The query is lazy and filters the recording again on each call. Rounds are counted
            // from zero, like CurrentStep.
            IEnumerable<BattleUpdateModel> GetFightSteps(int round) =>
                recorded.Where(step => step.CurrentStep == round && step.status == BattleStatus.Update);
        });

    [Fact]
    public void A_real_battle_can_start_after_leaving_a_replay() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors("MissedBattleStep");
            RecordBattle(game, "camp_1_1");
            // Giving up leaves the replay before its end, and the same mission then starts for
            // real. Reaching the victory shows that nothing of the replay's state stays in force.
            // It relies on the heroes that RecordBattle made unbeatable.
            WatchReplay(game)
                .WaitForIdle()
                .GiveUp()
                .Tap("Leave")
                .ReturnToTown()
                .StartBattle("camp_1_1")
                .FightUntilResult()
                .ExpectVisible("Victory!");
        });

    [Fact]
    public void Going_back_while_a_replay_loads_does_not_return_to_the_town() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            RecordBattle(game, "camp_1_1");
            // The loading screen is short-lived, so the tap must not wait for the game to settle,
            // or the test could miss it.
            game.TapWithoutWaiting("Watch")
                .WaitUntil(() => Screen.CurrentNode == "BattleLoadingNode", "the loading screen");
            // Goes back again and again for as long as loading lasts, so that no moment of it is
            // left out. If one of these attempts led to the town, the wait below would never see
            // the battle screen.
            while (Screen.CurrentNode == "BattleLoadingNode")
                game.GoBack();
            game.WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the replay");
        });

    [Theory]
    [InlineData("error_battle_over", "error_battle_over")]
    [InlineData("ok", "Battle is empty!")] // A reply without steps.
    public void A_replay_that_fails_to_load_leaves_the_list_usable(string error, string logged) =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors(logged);
            // With the error "ok" the reply counts as a success but has no updates, so the client
            // has to notice the empty battle by itself.
            game.Pair.Server.FakeReplies[RemoteEventName.replay_data] = new ReplayDataCallbackModel { Error = error };
            game.FakeReplays(8).CheckScreen($"replays before {error}").Tap("Watch");
            // A failure must show a dialog and remove the loading indicator. After going back, the
            // list has to be visible again.
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.Empty(Screen.FindObjects("loading"));
            game.SaveScreenshot($"replay refused {error}").GoBack().ExpectVisible("Watch").ReturnToTown();
        });

    [Fact]
    public void A_replay_without_a_result_is_shown_as_neither_won_nor_lost() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Only the id is set, so the entry says nothing about who won.
            game.FakeReplays(new BattleInviteCallbackReplay { ServerId = "1" }).ExpectVisible("Watch");
            Assert.Empty(Screen.Texts.Intersect(["Won", "Lost"]));
        });

    [Fact]
    public void Replays_of_duels_and_labyrinth_battles_have_the_right_titles() =>
        PlaySession.Late.Run(game =>
        {
            // Both battles are given up one second after the fight starts, because the list only
            // needs them to exist, not to be played to the end.
            game.ReceiveDuel().EnterArena().ExpectVisible("Berta Ironside").PlaceHeroes().StartRound();
            game.WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the duel")
                .Wait(1)
                .GiveUp()
                .ReturnToTown();
            game.OpenLabyrinth().TapCell(game.ReachableCells.Find(cell => cell is BattleLabyrinthCell)).Tap("Fight");
            game.EnterArena().PlaceHeroes().StartRound();
            Assert.NotNull(PlacementActions.Battle.PlayerCoatOfArms);
            game.WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight")
                .Wait(1)
                .GiveUp();
            game.Tap("Continue").WaitForLabyrinth().ReturnToTown().SendUiMessage(ReplayViewController.OpenMessage);
            game.ExpectVisible("Labyrinth")
                .ExpectVisible("Against Berta Ironside")
                .CheckScreen("replays of other battles");
            // The newest replay comes first in the list, so the last button belongs to the duel,
            // which was fought before the labyrinth battle. The variable holds a point on the
            // screen.
            var duel = Driver.GetScreenPoint(Screen.FindObjects("Watch")[^1]);
            game.TapWithoutWaiting(duel)
                .WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the replay")
                .Wait(2)
                .ExpectVisible("Berta Ironside");
        });

    /// <summary>
    /// The floor is the position of the mission in the tower's list, counted from one: index 8
    /// gives "Floor 9".
    /// </summary>
    [Fact]
    public void A_replay_from_the_tower_shows_its_floor_number() =>
        PlaySession.Late.WithoutWindow.Run(game =>
            game.FakeReplays(
                    new BattleInviteCallbackReplay
                    {
                        ServerId = "x",
                        MissionName = game.GetService<TowerStorage>().AllMissionList[8].MissionId,
                    }
                )
                .ExpectVisible("Floor 9")
        );

    [Fact]
    public void An_empty_replay_list_shows_a_message() =>
        PlaySession.Late.Run(game =>
            game.FakeReplays(0).ExpectVisible("No battles to watch").CheckScreen("replays none").ReturnToTown()
        );
}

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

/// <summary>A real battle is recorded on the wire, and watched again from the list.</summary>
public sealed class ReplayTests
{
    /// <summary>Fights the mission with a spell in every round, and opens the list.</summary>
    /// <returns>Its snapshots, less those of the preparations.</returns>
    static List<BattleUpdateModel> Record(Driver game, string mission)
    {
        List<BattleUpdateModel> told = [];
        var server = game.Pair.Server;
        game.MakeHeroesMighty();
        server.Told += message =>
        {
            if (
                message.name == "battle"
                && Json.Read<BattleUpdateModel>(message.data) is { status: not BattleStatus.WaitingForOpponent } step
            )
                told.Add(step);
        };
        game.StartBattle(mission);
        while (!Workshop.Battles.IsResultShown)
            game.PlaceHeroes().Fight().Cast("spell_bomb_01", new GridPosition(8, 3)).AwaitRoundEnd();
        game.AwaitResult().GoHome().Send(ReplayViewController.OpenMessage);
        return told;
    }

    static string Blows(BattleUpdateModel step) =>
        $"{step.StepId} {step.status} {Json.Write(step.fire)} "
        + string.Join(' ', step.entities.Select(entity => $"{entity.Id}:{entity.Health}@{entity.Position}"));

    static Driver Watch(Driver game) => game.Touch("Watch").Await(() => Sight.Node == "BattleScreenNode", "the replay");

    [Fact]
    public void All_rounds_are_shown_again_on_their_fields_and_nothing_is_won() =>
        Walk.Late.Through(game =>
        {
            var recorded = Record(game, "camp_3_8");
            game.See("replays of real battles");
            string id = game.Get<ReplayList>().Replays[0].ServerId;
            List<string> texts = [];
            game.Pair.Act(turn =>
                texts = turn.Ask<ReplayDataCallbackModel>(
                    RemoteEventName.replay_data,
                    new SimpleStringDto { Data = id }
                ).Updates
            );
            var again = texts
                .Where(text => text.Contains(nameof(BattleUpdateModel)))
                .Select(Json.Read<BattleUpdateModel>)
                .Where(step => step.status != BattleStatus.Prepare);
            Assert.Equal(recorded.Select(Blows), again.Select(Blows));
            long gold = game.Get<PlayerCurrencies>().GoldCount;
            Watch(game).Wait(2).Tap("×1");
            Assert.Equal(2, Clock.TimeScale);
            foreach (int round in (int[])[0, 1, 2])
            {
                var first = Fights(round).First();
                var last = Fights(round).Last();
                game.Await(() => Placing.Battle.UpdateId.Value > first.StepId, "the first steps");
                // By now it may have begun to come closer to the fighters.
                Assert.Equal(-26 * round, Camera.Main.Transform.Position.X, 2f);
                Assert.Equal(BattleStatus.Update, Placing.Battle.Status.Value);
                game.Await(() => Placing.Battle.UpdateId.Value >= last.StepId - 10, "the last blows")
                    .See($"replay round {round + 1}");
                game.Await(() => Placing.Battle.UpdateId.Value >= last.StepId + 8, "the end of the round");
                Assert.All(
                    last.entities,
                    entity =>
                        Assert.Equal(
                            entity.VisualItemsData.Count,
                            Placing.Battle.AllEntities.Find(shown => shown.Id == entity.Id)?.VisualItemsData.Count
                        )
                );
                var living = Placing
                    .Battle.UnitsInBattle.Units.Values.Where(unit => unit.IsAlive.Value)
                    .ToDictionary(unit => unit.Uid);
                var survivors = last.entities.FindAll(entity => entity is { Type: EntityTypes.Unit, Health: > 0 });
                Assert.Equal(survivors.Select(entity => entity.Id).Order(), living.Keys.Order());
                Assert.All(
                    survivors,
                    entity =>
                        Assert.InRange(
                            Vector3.Distance(
                                Placing.Field.GetCellWorldPosition(entity.Position),
                                living[entity.Id].Position
                            ),
                            0,
                            0.8f
                        )
                );
            }
            IEnumerable<BattleUpdateModel> Fights(int round) =>
                recorded.Where(step => step.CurrentStep == round && step.status == BattleStatus.Update);
            game.AwaitResult().Expect("The end").See("replay over").Tap("Leave").GoHome();
            Assert.Equal(gold, game.Get<PlayerCurrencies>().GoldCount);
            Assert.Equal(1, Clock.TimeScale);
        });

    [Fact]
    public void A_replay_can_be_left_and_a_real_battle_follows() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("MissedBattleStep");
            Record(game, "camp_1_1");
            Watch(game)
                .Rest()
                .GiveUp()
                .Tap("Leave")
                .GoHome()
                .StartBattle("camp_1_1")
                .FightToTheEnd()
                .Expect("Victory!");
        });

    [Fact]
    public void Nobody_gets_back_to_the_town_while_it_makes_way_for_a_replay() =>
        Walk.Late.Undrawn.Through(game =>
        {
            Record(game, "camp_1_1");
            game.Touch("Watch").Await(() => Sight.Node == "BattleLoadingNode", "the way to the arena");
            while (Sight.Node == "BattleLoadingNode")
                game.Back();
            game.Await(() => Sight.Node == "BattleScreenNode", "the replay");
        });

    [Theory]
    [InlineData("error_battle_over", "error_battle_over")]
    [InlineData("ok", "Battle is empty!")]
    public void A_replay_that_cannot_be_had_leaves_the_list_usable(string error, string logged) =>
        Walk.Late.Through(game =>
        {
            game.AllowErrors(logged);
            game.Pair.Server.MadeUp[RemoteEventName.replay_data] = new ReplayDataCallbackModel { Error = error };
            game.ListReplays(8).See($"replays before {error}").Tap("Watch");
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.Empty(Sight.Find("loading"));
            game.Picture($"replay refused {error}").Back().Expect("Watch").GoHome();
        });

    [Fact]
    public void A_battle_of_which_the_server_tells_no_result_was_neither_won_nor_lost() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.ListReplays(new BattleInviteCallbackReplay { ServerId = "1" }).Expect("Watch");
            Assert.Empty(Sight.Texts.Intersect(["Won", "Lost"]));
        });

    [Fact]
    public void A_duel_and_a_fight_in_the_labyrinth_are_called_what_they_were() =>
        Walk.Late.Through(game =>
        {
            game.BeChallenged().EnterArena().Expect("Berta Ironside").PlaceHeroes().Fight();
            game.Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the duel").Wait(1).GiveUp().GoHome();
            game.OpenLabyrinth().TapCell(game.WaysAhead.Find(cell => cell is BattleLabyrinthCell)).Tap("Fight");
            game.EnterArena().PlaceHeroes().Fight();
            Assert.NotNull(Placing.Battle.PlayerCoatOfArms);
            game.Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight").Wait(1).GiveUp();
            game.Tap("Go on").AwaitLabyrinth().GoHome().Send(ReplayViewController.OpenMessage);
            game.Expect("Labyrinth").Expect("Against Berta Ironside").See("replays of other battles");
            var duel = Driver.PlaceOf(Sight.Find("Watch")[^1]);
            game.Touch(duel)
                .Await(() => Sight.Node == "BattleScreenNode", "the replay")
                .Wait(2)
                .Expect("Berta Ironside");
        });

    [Fact]
    public void A_floor_of_the_tower_is_called_by_its_number() =>
        Walk.Late.Undrawn.Through(game =>
            game.ListReplays(
                    new BattleInviteCallbackReplay
                    {
                        ServerId = "x",
                        MissionName = game.Get<TowerStorage>().AllMissionList[8].MissionId,
                    }
                )
                .Expect("Floor 9")
        );

    [Fact]
    public void An_empty_list_says_so() =>
        Walk.Late.Through(game => game.ListReplays(0).Expect("No battles to watch").See("replays none").GoHome());
}

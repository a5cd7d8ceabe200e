/*
 * Plays labyrinth sessions through the user interface of a client that is connected to a local
 * server. PlaySession.Late.Run passes a game to the test, whose chained calls tap buttons by their
 * text, wait for screens and check them. To reach rare situations quickly, tests change the
 * account on the server in a turn, mostly followed by a Refresh with labyrinth_update that brings
 * the change to the client. The results are read from the screen and from the client's
 * LabyrinthController. All tests are in one xUnit collection, so they run one after another.
 */
namespace Korvo.Tests.Modes;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Tests.Logging;
using Korvo.UI;

/// <summary>Sessions in the labyrinth.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LabyrinthTests
{
    [Fact]
    public void The_player_can_complete_a_labyrinth_up_to_the_last_chest() =>
        PlaySession.Late.Run(game =>
        {
            // With unbeatable heroes, no battle on the way can stop the squad, so each visit
            // brings progress.
            game.MakeHeroesUnbeatable()
                .UnlockLabyrinth("labyrinth_1")
                .Tap("Battle")
                .Tap("step")
                .Wait(1)
                .Tap("Enter")
                .CheckScreen("labyrinth gate");
            game.Tap("Go in").WaitForLabyrinth().CheckScreen("labyrinth");
            var run = game.GetService<LabyrinthController>();
            var seen = new HashSet<LayrinthCellType>();
            for (int steps = 0; !run.LabyrinthEntity.IsCompleted; steps++)
            {
                // The first labyrinth has 15 columns and the squad starts in the first, so 14
                // visits lead to the last chest. The limit allows one more and then fails, instead
                // of looping forever.
                Assert.True(steps < 15, "The squad makes no progress.");
                // Prefers types of cells that the squad has not visited yet, and fights battles last.
                var next = game
                    .ReachableCells.OrderBy(cell => seen.Contains(cell.CellType))
                    .ThenBy(cell => cell.CellType == LayrinthCellType.battle)
                    .First();
                // In the sorting above, false comes before true, so new types come first and
                // battles last. The type is noted after the choice, or no type would ever count as
                // new.
                seen.Add(next.CellType);
                game.CheckScreen("labyrinth step").VisitCell(next);
                // A chest opens a window of its own, which must be closed before the next cell can
                // be tapped.
                if (next is RewardLabyrinthCell)
                    game.CheckScreen("labyrinth chest").Tap("Collect");
            }
            game.CheckScreen("labyrinth end").ExpectVisible("The way out!");
        });

    [Fact]
    public void Returning_to_the_labyrinth_restores_the_position_and_hides_the_loading_screen() =>
        PlaySession.Late.Run(game =>
        {
            // The controller is kept for the whole test, but its LabyrinthEntity is read anew
            // after the return, so that the test sees the restored state.
            var labyrinth = game.OpenLabyrinth().GetService<LabyrinthController>();
            var cell = game.ReachableCells[0];
            // The button in the tooltip depends on the type of cell, and the first reachable cell
            // may be of either kind.
            game.TapCell(cell).Tap(cell is BattleLabyrinthCell ? "Fight" : "Go there");
            // Giving up is the shortest way out of the arena and back to the dungeon.
            if (cell is BattleLabyrinthCell)
                game.EnterArena().GiveUp().Tap("Continue").WaitForLabyrinth();
            // It does not matter which cell this is after a lost battle. The test just compares
            // the position before and after the visit to the town.
            string currentCell = labyrinth.LabyrinthEntity.GetCurrentCell().Id;
            game.ReturnToTown().OpenLabyrinth();
            Assert.Equal(currentCell, labyrinth.LabyrinthEntity.GetCurrentCell().Id);

            // After a second confirmation, the dungeon is already there.
            game.ReturnToTown().SendUiMessage("labyrinth_enter_confirm").WaitForLabyrinth().Wait(1);
            // The window object still exists after loading, so the test asks whether it is
            // switched off, not whether it is gone.
            Assert.False(game.GetService<IReadOnlyReactiveProperty<LoadingWindow>>().Value.Object.ActiveSelf);
        });

    [Fact]
    public void The_relic_choice_marks_relics_the_squad_already_has() =>
        PlaySession.Late.Run(game =>
        {
            // The squad has the second of the relics on offer.
            game.RunTurn(turn =>
            {
                var run = turn.Account.Labyrinth;
                // Index 1 is the second bounty on offer. The squad gets it without visiting a
                // relic.
                run.Bounties = [run.Places.Find(place => place.Kind == LayrinthCellType.bounty).Bounties[1]];
                turn.Refresh(RemoteEventName.labyrinth_update);
            });
            game.OpenCellChoice(LayrinthCellType.bounty).CheckScreen("labyrinth relic known");
            // Exactly one mark may appear, so the other relics on offer must stay unmarked.
            Assert.Single(Screen.FindObjects("labyrinth.carried".Translate()));
        });

    [Fact]
    public void A_step_lost_with_the_connection_is_reverted() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The same cell object is used before and after the loss of connection, which the last
            // check relies on.
            var cell = game.OpenLabyrinthAtCell(LayrinthCellType.fountain);
            var leader = SceneObject.Find("Leader").Transform;
            var fountain = cell.LabyrinthCellBehaviour.GetInteractableContainer();

            // The fountain shrinks while the leader walks to it.
            var start = leader.Position;
            // The tap must not wait for the end of the step. A few simulation steps let the walk
            // begin, and then the connection breaks while the leader is on his way.
            game.TapCell(cell).TapWithoutWaiting("Go there").Pair.Step(14).Server.DropConnections();
            game.WaitForRecovery().OpenLabyrinth();
            // Both the leader and the fountain must be back in their old state; a step undone by
            // half would leave one of them changed.
            Assert.Equal(start, leader.Position);
            Assert.Equal(1f, fountain.LocalScale.X);

            // The step must still be possible after the recovery, so the failed attempt has not
            // blocked the cell.
            game.VisitCell(cell);
            // Compares references: the client has kept its cell objects and not built new ones.
            Assert.Same(cell, game.GetService<LabyrinthController>().LabyrinthEntity.GetCurrentCell());
        });

    [Fact]
    public void A_lost_labyrinth_battle_can_be_repeated_for_free() =>
        PlaySession.Late.Run(game =>
        {
            // The squad has already entered this cell, so the price is not shown.
            var battle = game.OpenLabyrinthAtCell(LayrinthCellType.battle);
            // The cell must have a price, or the test would prove nothing about free attempts.
            Assert.True(battle.MoveCost > 0);
            long foodBefore = game.GetCurrencyAmount("food");
            // Two rounds show that the battle stays free after each defeat, not just after the
            // first.
            for (int attempt = 0; attempt < 2; attempt++)
            {
                game.TapCell(battle).CheckScreen("labyrinth again");
                // Looks for the price as a text on the screen. The check of the food below covers
                // the actual payment.
                Assert.Empty(Screen.FindObjects($"{battle.MoveCost}"));
                game.Tap("Fight").EnterArena().GiveUp();
                // The result screen must not show this advice after a defeat in the labyrinth.
                Assert.Empty(Screen.FindObjects("Craft better gear"));
                game.Tap("Continue").WaitForLabyrinth();
            }
            Assert.Equal(foodBefore, game.GetCurrencyAmount("food"));

            game.Pair.RunTurn(turn =>
            {
                turn.Account.Labyrinth.Squad.ForEach(unit => unit.Health = 0);
                // Brings the new health to the client, which would otherwise still show living
                // heroes.
                turn.Refresh(RemoteEventName.labyrinth_update);
            });
            // The client must have processed the update before the tap. The server then refuses
            // the battle, and the player sees the translated error.
            game.WaitForIdle().TapCell(battle).Tap("Fight").ExpectVisible("error_labyrinth_fallen".Translate());
        });

    [Fact]
    public void A_cell_tooltip_follows_its_cell_and_closes_with_a_tap_outside() =>
        PlaySession.Late.Run(game =>
        {
            var cell = game.OpenLabyrinth().ReachableCells[0];
            string button = cell is BattleLabyrinthCell ? "Fight" : "Go there";
            game.TapCell(cell);
            // The button belongs to the tooltip, so its place on the screen shows where the
            // tooltip is.
            float xBefore = Driver.GetScreenPoint(button).X;

            // The camera moves to the right, and the cell with its tooltip to the left.
            var dungeon = game.GetService<SpecialReactiveProperty<LabyrinthConstructor>>().Value;
            // Aims the camera four units to the right of the cell.
            dungeon.SetCameraToposition(cell.LabyrinthCellBehaviour.Transform.Position + 4 * Vector3.UnitX);
            game.WaitForIdle();
            // The difference is positive if the tooltip has moved to the left: from 700 to 500,
            // for example, it is 200. The wide range avoids a dependence on the exact scale of the
            // view.
            Assert.InRange(xBefore - Driver.GetScreenPoint(button).X, 50, 500);

            var outside = new Vector2(60, 100);
            game.Tap(outside);
            Assert.Empty(Screen.FindObjects(button));

            // Also while it is still opening.
            game.TapCell(cell);
            // After TapCell, the pointer is still at the tapped point. Keeping it allows a second
            // tap on the cell without waiting.
            var cellPoint = PlayerInput.Pointer;
            // The first tap closes the tooltip and the second opens it again. After 0.1 seconds it
            // is visible but still opening.
            game.Tap(outside).TapWithoutWaiting(cellPoint).Wait(0.1).ExpectVisible(button);
            // This tap hits the opening tooltip, and the second after it gives the closing time to
            // finish.
            game.TapWithoutWaiting(outside).Wait(1);
            Assert.Empty(Screen.FindObjects(button));
        });

    [Fact]
    public void The_labyrinth_has_its_own_music() =>
        PlaySession.Late.Run(game =>
        {
            // The number in the town is the base for the later checks, so the test does not depend
            // on how many sounds of this bank play there.
            int townSounds = CountPlayingSounds("City_Music");
            // The wait gives the change of music time to finish.
            game.OpenLabyrinth().Wait(4);
            // One sound of the town's bank must stop. Others may go on, so the number need not be
            // 0.
            Assert.Equal(townSounds - 1, CountPlayingSounds("City_Music"));
            Assert.Equal(2, CountPlayingSounds("Map_1"));

            game.ReturnToTown().Wait(4);
            Assert.Equal(townSounds, CountPlayingSounds("City_Music"));
            Assert.Equal(0, CountPlayingSounds("Map_1"));

            // A bank can still list sounds that have stopped, so these must be left out.
            static int CountPlayingSounds(string bank) =>
                Mixer.GetSoundsInBank("bank:/" + bank).Count(sound => !sound.IsStopped);
        });

    [Fact]
    public void Analytics_report_the_events_of_a_labyrinth_run() =>
        PlaySession.Late.Run(game =>
        {
            // Must start before the labyrinth is opened, or the report about its generation would
            // be missed.
            using var services = new ServiceRecorder().Start();

            // The start of the run.
            game.UnlockLabyrinth("labyrinth_1").OpenLabyrinth();
            var squad = game.GetService<LabyrinthController>().LabyrinthEntity.PlayerUnits;
            // Each hero is written as template, class and gear score, separated by commas and
            // closed by a semicolon.
            string leader = $"{squad[0].TemplateId},{squad[0].ClassRole.UnitClass},{squad[0].GearScore};";
            // The last part has no closing quote, because the other heroes of the squad follow the
            // leader in the same value.
            AssertReported("lab_generation", "\"lab_id\":\"labyrinth_1\"", $"\"heroes\":\"{leader}");

            // Healing the leader.
            game.ReturnToTown()
                .Pair.RunTurn(turn =>
                {
                    // With 1 health the leader is hurt but alive, so the report must say "heal".
                    turn.Account.Labyrinth.Squad[0].Health = 1;
                    turn.Refresh(RemoteEventName.labyrinth_update);
                });
            game.WaitForIdle().OpenLabyrinth().Tap(squad[0].LocalizedName).Tap("Heal");
            // This event separates the fields by semicolons, so a leader "a,b,7;" must appear as
            // "a;b;7;".
            AssertReported(
                "phoenix_blood_using",
                "\"lab_column\":1",
                $"\"chosen_unit\":\"{leader.Replace(',', ';')}\"",
                "\"res_or_heal\":\"heal\""
            );

            // The choice of one of three relics.
            var relic = (RelicLabyrinthCell)game.ReturnToTown().OpenLabyrinthAtCell(LayrinthCellType.bounty);
            // Takes the first bounty, so the report must name index 0 as selected and the other
            // two as not selected.
            game.TapCell(relic).Tap("Go there").Wait(2).ChooseFirstOption();
            AssertReported(
                "lab_cell_choice",
                "\"cell_type\":\"bounty\"",
                $"\"selected_buff\":\"{relic.Bounties[0].TemplateId}\"",
                $"\"not_selected_buffs\":\"{relic.Bounties[1].TemplateId};{relic.Bounties[2].TemplateId};\""
            );

            // A battle.
            var battle = (BattleLabyrinthCell)game.ReturnToTown().OpenLabyrinthAtCell(LayrinthCellType.battle);
            // Giving up decides the battle, which is why the report below must contain a defeat.
            game.TapCell(battle).Tap("Fight").EnterArena().GiveUp().Tap("Continue").WaitForLabyrinth();
            AssertReported(
                "lab_cell_choice",
                $"\"lab_column\":{battle.GetCellPosition().X}",
                $"\"cell_type\":\"battle_{battle.BattleDifficult};\""
            );
            // The power is the sum of the gear scores of living heroes. The comma at its end makes
            // sure that the whole number matches: "120," is not found in "1205,".
            AssertReported(
                "lab_fights",
                "\"is_first_fight\":true",
                $"\"fight_type\":\"{battle.BattleDifficult}\"",
                $"\"power\":{squad.Where(unit => !unit.IsDead).Sum(unit => unit.GearScore)},",
                "\"win\":false"
            );

            // All parts must be in one and the same call. The calls of the whole test are kept, so
            // the parts must be specific enough to tell the relic's lab_cell_choice from the
            // battle's. The space after the name excludes longer event names.
            void AssertReported(string name, params string[] parts) =>
                Assert.Contains(
                    services.Calls,
                    line => line.StartsWith($"analytics {name} ") && parts.All(line.Contains)
                );
        });

    [Fact]
    public void When_time_runs_out_the_squad_returns_home_and_a_new_labyrinth_opens() =>
        PlaySession.Late.Run(game =>
        {
            game.OpenLabyrinth()
                .Wait(TimeSpan.FromDays(1))
                .WaitForIdle()
                .ExpectVisible("error_labyrinth_over".Translate());
            // The player was inside the labyrinth, so the end of the run takes him out to the
            // town.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            game.CheckScreen("labyrinth over")
                .GoBack()
                .Tap("Battle")
                .Tap("step")
                .ExpectVisible("New labyrinth in")
                .CheckScreen("labyrinth closed")
                .Tap("New labyrinth in");

            // It opens after a quarter of an hour, and closes after a day even if the player has never entered it.
            game.Wait(TimeSpan.FromMinutes(16)).ExpectVisible("0% explored").Tap("Enter").ExpectVisible("Go in");
            // Nobody has tapped "Go in", so this labyrinth runs out without a start.
            game.Wait(TimeSpan.FromDays(1)).WaitForIdle().ExpectVisible("New labyrinth in");
            // This time the player was outside the labyrinth, so he stays on his screen and is not
            // sent to the town.
            Assert.Equal("ActivitiesScreenNode", Screen.CurrentNode);
        });

    /// <summary>After 24 hours, the next labyrinth has not opened yet. After 25 hours, it has.</summary>
    [Theory]
    [InlineData(24), InlineData(25)]
    public void Returning_from_the_shop_after_the_run_has_ended_leads_to_the_town(int hours) =>
        PlaySession.Late.WithoutWindow.Run(game =>
            game.OpenLabyrinth()
                .Tap("bread")
                .ExpectVisible("Shop")
                .Wait(TimeSpan.FromHours(hours))
                .GoBack()
                .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town")
                .Wait(1)
                .ExpectVisible("error_labyrinth_over".Translate())
        );

    [Fact]
    public void A_battle_that_outlasts_the_run_returns_to_the_activities() =>
        PlaySession.Late.Run(game =>
        {
            // The entity gives the time left, so the test can wait until just before the end
            // instead of relying on a fixed duration.
            var run = game.OpenLabyrinth().GetService<LabyrinthController>().LabyrinthEntity;

            // The run ends while the player places his heroes.
            game.Wait(run.FakeSecondsLeft - 30).WaitForIdle();
            // When the cell is tapped, 30 seconds are left. The wait of 31 seconds in the arena
            // passes the end by one second, so the battle was entered in time but is fought too
            // late.
            game.TapCell(game.ReachableCells.Find(cell => cell is BattleLabyrinthCell))
                .Tap("Fight")
                .EnterArena()
                .Wait(31);
            // The battle can still be fought to its result. The end of the run shows its effect
            // only after "Continue", when there is no dungeon to return to.
            game.FightUntilResult()
                .CheckScreen("labyrinth ended in battle")
                .Tap("Continue")
                .WaitUntil(() => Screen.CurrentNode == "ActivitiesScreenNode", "the choice of battles")
                .WaitForIdle()
                .ExpectVisible("error_labyrinth_over".Translate())
                .GoBack()
                .ExpectVisible("New labyrinth in");
        });

    [Fact]
    public void An_interrupted_battle_ends_with_its_labyrinth() =>
        PlaySession.Late.Run(game =>
        {
            // The test provokes this error on purpose. It must be allowed beforehand, or its
            // appearance could fail the session.
            game.AllowErrors("error_labyrinth_battle_over");
            game.TapCell(game.OpenLabyrinthAtCell(LayrinthCellType.battle)).Tap("Fight").EnterArena();
            // A run lasts one day, so after five days the labyrinth of the interrupted battle is
            // long over.
            game.RestartAfter(TimeSpan.FromDays(5));
            game.Wait(2)
                .CheckScreen("labyrinth closed meanwhile")
                .ExpectVisible("error_labyrinth_battle_over".Translate())
                .ReturnToTown();
            // Opens the battle menu once more to show that the game is still usable after the
            // error.
            game.Tap("Battle").ReturnToTown();
        });

    [Fact]
    public void Heroes_without_a_weapon_cannot_enter_the_labyrinth() =>
        PlaySession.Late.Run(game =>
        {
            game.UnlockLabyrinth("labyrinth_1");
            game.Pair.RunTurn(turn =>
            {
                var hero = turn.Account.Heroes.Find(hero => hero.IsAvailable);
                // Searches the hero's own equipment for the item in the main hand. First throws if
                // there is none, so the test needs a hero who is armed at the start.
                string weapon = turn.FindItems(hero.EquippedArtifacts)
                    .First(item => turn.GetGearTemplate(item).Slot == ArtifactSlot.MAIN_HAND)
                    .Id;
                // Takes the weapon off on the server. The client learns of it while the test waits
                // to become idle below.
                turn.UnequipItem(hero.Id, weapon);
            });
            game.WaitForIdle().Tap("Battle").Tap("step").Wait(1).Tap("Enter").ExpectVisible("Empty hands");
            // The message must name the hero, who is found among the client's units by his missing
            // weapon.
            game.ExpectVisible(
                    game.GetService<UnitStorage>()
                        .JoinedUnits.First(hero => hero.WeaponType == ArtifactType.Unarmed)
                        .NameLocale
                )
                .Tap("To the barracks");
            Assert.Equal("BarracksScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void When_all_heroes_are_dead_the_recruits_can_still_fight() =>
        PlaySession.Late.Run(game =>
        {
            game.Pair.RunTurn(turn =>
            {
                var run = turn.Account.Labyrinth;
                // Must be counted before the recruits join, so that the loop below can tell the
                // old heroes from the new ones.
                int heroCount = run.Squad.Count;
                // Takes the first stranger from each of up to nine places, without visiting them.
                foreach (var place in run.Places.Where(place => place.Strangers.Count > 0).Take(9))
                    turn.AddToSquad(LabyrinthSquad.CreateRecruit(place, place.Strangers[0]));
                // Relies on AddToSquad putting recruits at the end: the first heroCount units are
                // then the old heroes, and the recruits keep their health.
                foreach (var hero in run.Squad.Take(heroCount))
                    hero.Health = 0;
                turn.Refresh(RemoteEventName.labyrinth_update);
            });
            game.WaitForIdle().OpenLabyrinth().CheckScreen("labyrinth strangers");
            game.VisitCell(game.ReachableCells.Find(cell => cell is BattleLabyrinthCell))
                .CheckScreen("labyrinth after battle");
            // Progress above zero shows that the visit to the battle counted, although all the
            // original heroes were dead.
            Assert.True(game.GetService<LabyrinthController>().LabyrinthEntity.CompletePercent > 0);
        });
}

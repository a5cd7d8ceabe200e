/*
 * Checks what the two debug switches do in a battle: moving and killing enemies, showing details
 * of units, and holding the fight to advance it step by step. RunBattle sets the switches on the
 * settings page and hands each test a battle whose first round has not started. Tests tell a held
 * fight from a running one by the growth of SnapshotNumber. The last test sets the switches
 * directly on a production realm, where they must have no effect.
 */
namespace Korvo.Tests.DevTools;

using System.Numerics;
using Korvo.App;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.UI;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Plays a battle with the options for testers in the settings.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class DebugBattleTests
{
    static UnitsInBattle Units => PlacementActions.GetService<UnitsInBattle>();
    /// <summary>
    /// Collects the living units of team 2 anew on each access, so an array kept in a variable
    /// still holds units that died later.
    /// </summary>
    static IBattleUnit[] Enemies => [.. Units.GetUnitsByTeam(2).Where(unit => unit.IsAlive.Value)];

    /// <summary>The number of the last snapshot. In a running fight, the server sends one every 0.1 seconds.</summary>
    static int SnapshotNumber => PlacementActions.Battle.UpdateId.Value;

    static Vector2 GetFeetPoint(IBattleUnit unit) =>
        PlacementActions.GetScreenPoint(PlacementActions.Grid.GetCellPosition(unit.Position));

    /// <summary>
    /// Finds the panel by the unit's id in its label, which also works while the label is hidden.
    /// Single throws unless exactly one panel matches.
    /// </summary>
    static SceneObject GetPanel(IBattleUnit unit) =>
        SceneObject
            .FindActiveComponents<DebugUnitInfo>()
            .Single(info => info.Object.FindDescendant("id").GetComponent<Label>().Text == unit.Uid)
            .Object;

    static SceneObject GetKillButton(IBattleUnit unit) => GetPanel(unit).FindDescendant("kill");

    /// <summary>
    /// The switches are set before the battle starts. The test takes over when the heroes are
    /// placed but the round is not started, so units can still be moved.
    /// </summary>
    static void RunBattle(bool isDebug, bool isStepByStep, Action<Driver> test) =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("menu-lines").Tap("Settings").Tap("Developers");
            if (isDebug)
                game.Tap("debugBattle");
            if (isStepByStep)
                game.Tap("stepBattle");
            test(game.CheckScreen("Debug switches").ReturnToTown().StartBattle("camp_1_3").PlaceHeroes());
        });

    [Fact]
    public void A_tester_can_see_plans_move_units_and_kill_them() =>
        RunBattle(
            isDebug: true,
            isStepByStep: false,
            game =>
            {
                var first = Enemies[0];
                var cell = new GridPosition(7, 0);
                game.Drag(GetFeetPoint(first), PlacementActions.GetScreenPoint(cell))
                    .SaveScreenshot("Debug battle placing");
                Assert.Equal(new Vector2(7, 0), first.BattleEntity.Position);
                Assert.Equal(Units.Units.Count, SceneObject.FindActiveComponents<DebugUnitInfo>().Length);
                // The first tap hides the details, and the second shows them again. The button
                // itself must stay visible, or there would be no way back.
                foreach (bool isAllShown in new[] { false, true })
                {
                    var panel = GetPanel(first);
                    game.Tap(panel.FindDescendant("raw"));
                    Assert.Equal(isAllShown, panel.FindDescendant("id").ActiveInHierarchy);
                    Assert.True(panel.FindDescendant("raw").ActiveInHierarchy);
                }

                game.StartRound().Wait(2).SaveScreenshot("Debug battle");
                // Each pass reads Enemies again, and the loop ends when none is left. The fight
                // goes on during the wait and may kill others too, so the number must fall, but
                // not by exactly one.
                while (Enemies is [var enemy, ..])
                {
                    int before = Enemies.Length;
                    game.Tap(GetKillButton(enemy)).Wait(2);
                    Assert.True(Enemies.Length < before);
                }
                game.WaitForRoundEnd();
                Assert.Equal(2, PlacementActions.Battle.CurrentStep.Value);
                Assert.Equal("PreBattleScreen", Screen.CurrentNode);
            }
        );

    [Fact]
    public void A_tester_can_run_a_battle_step_by_step() =>
        RunBattle(
            isDebug: true,
            isStepByStep: true,
            game =>
            {
                game.StartRound().Wait(3);
                // A running fight would add about 40 snapshots in the four seconds until the
                // comparison. Exactly one more shows that it was held and that the tap advanced it
                // once.
                int first = SnapshotNumber;
                game.Wait(3).Tap("Next step").Wait(1).SaveScreenshot("Debug battle step");
                Assert.Equal(BattleStatus.Update, PlacementActions.Battle.Status.Value);
                Assert.Equal(first + 1, SnapshotNumber);
            }
        );

    [Fact]
    public void A_tester_can_pause_and_resume_a_running_battle() =>
        RunBattle(
            isDebug: true,
            isStepByStep: false,
            game =>
            {
                game.StartRound().Wait(2).Tap("Step by step").Wait(3);
                int held = SnapshotNumber;
                game.Wait(2).Tap("Next step").Wait(1);
                Assert.Equal(held + 1, SnapshotNumber);
                // Two seconds bring about 20 snapshots, so the limit of 10 leaves room for a slow
                // restart of the fight.
                game.Tap("Step by step").Wait(2);
                Assert.True(SnapshotNumber > held + 10); // The fight runs again.

                // The next round starts in the same mode.
                game.Tap("Step by step").Wait(2);
                // The kill buttons are tapped while the fight is held, so it still needs steps
                // until the round ends.
                foreach (var enemy in Enemies)
                    game.Tap(GetKillButton(enemy));
                while (PlacementActions.Battle.Status.Value == BattleStatus.Update)
                    game.Tap("Next step");
                game.WaitForRoundEnd().PlaceHeroes().StartRound().Wait(3);
                held = SnapshotNumber;
                game.Wait(1).ExpectVisible("Next step");
                Assert.Equal(held, SnapshotNumber);
            }
        );

    /// <summary>
    /// The step switch is on, but without the debug switch it must not hold the fight.
    /// </summary>
    [Fact]
    public void Debug_tools_are_hidden_when_debug_battles_are_off() =>
        RunBattle(
            isDebug: false,
            isStepByStep: true,
            game =>
            {
                var enemy = Enemies[0];
                var place = enemy.BattleEntity.Position;
                game.Drag(GetFeetPoint(enemy), PlacementActions.GetScreenPoint(new(7, 0)));
                Assert.Equal(place, enemy.BattleEntity.Position);
                Assert.Empty(SceneObject.FindActiveComponents<DebugUnitInfo>());
                int before = SnapshotNumber;
                game.StartRound().Wait(2);
                Assert.True(SnapshotNumber > before + 10); // The fight does not wait for steps.
            }
        );

    [Fact]
    public void A_production_realm_ignores_the_debug_settings()
    {
        using var pair = new ClientServerPair(new InProcessServer(content: BuiltContent.Game, isTestRealm: false));
        SavedGame.Get("late").Load(pair);
        var game = new Driver(pair.StartGame()).WaitForIdle();
        Assert.DoesNotContain(
            "category_item_settings_debug",
            game.GetService<TabStorage>().SettingsTabData.Categories.Select(category => category.Id)
        );
        var settings = game.GetService<ClientSettingsController>();
        // The settings page does not offer these switches here, so they are set directly: the
        // battle must ignore them even when they are on.
        settings.ChangeSetting(ClientSettingType.DebugBattle, true);
        settings.ChangeSetting(ClientSettingType.StepBattle, true);

        game.StartBattle("camp_1_3").PlaceHeroes().StartRound();
        int before = SnapshotNumber;
        game.Wait(2);
        Assert.True(SnapshotNumber > before + 10); // The fight does not wait for steps.
        Assert.Empty(SceneObject.FindActiveComponents<DebugUnitInfo>());
        Assert.Empty(SceneObject.FindActiveComponents<DebugUnit>());
        // The levels of the units are shown by the client alone.
        var panels = SceneObject.FindActiveComponents<BattleUnitIndicators>();
        // Assert.All passes on an empty list, so the check below proves something only if panels
        // were found.
        Assert.NotEmpty(panels);
        Assert.All(panels, panel => Assert.True(panel.Object.FindDescendant("level").ActiveInHierarchy));
        PlaySession.ThrowOnLoggedErrors(pair);
    }
}

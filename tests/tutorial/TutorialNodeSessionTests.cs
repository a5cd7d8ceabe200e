/*
 * Runs tutorial scripts inside played sessions and compares what they do with the state of the
 * game's own services. Each test opens a session through PlaySession, then either starts a script
 * with TutorialScripts.Run, whose object stays in the scene, or asks for one value with
 * TutorialScripts.Evaluate, which destroys its script again. The effects of a script are checked
 * after the session has waited. Expected names and ids are mostly read from the session, so the
 * sessions must contain the heroes, requests and artifacts that the tests pick.
 */
namespace Korvo.Tests.Tutorial;

using System.Numerics;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>Sessions with the steps and values of tutorials.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TutorialNodeSessionTests
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    [Fact]
    public void Scripts_can_query_the_town_and_highlight_its_buttons() =>
        PlaySession.Late.Run(game =>
        {
            // The expected answers come from the same session that the script queries. The session
            // must have a citizen request, a joined hero and at least one artifact worn by that
            // hero, because First throws if no slot has one.
            var request = game.GetService<ItemRequestsStorage>().GetFirstRequest();
            var hero = game.GetService<UnitStorage>().JoinedUnits[0];
            var worn = hero.ArtifactSlots.Values.First(slot => slot.Artifact != null).Artifact;
            (string Value, object Expected)[] answers =
            [
                (
                    "GenerateCellsFromZone(1,1 2,3)",
                    new List<Vector2> { new(1, 1), new(1, 2), new(1, 3), new(2, 1), new(2, 2), new(2, 3) }
                ),
                ("GenerateCellsFromZone(2,1 1,3)", new List<Vector2>()),
                ("GetCitizenRequestBuildingType(GetFirstCitizenRequest())", request.TargetId),
                ("GetCitizenRequestCitizenId(GetFirstCitizenRequest())", request.CitizenId),
                ($"IsHeroHasArtifact({hero.TemplateId} {worn.ItemId})", true),
                ($"IsHeroHasArtifact({hero.TemplateId} nothing)", false),
                ("IsPlayerHaveTechnology([tech_none tech_merge])", true),
                ("IsPlayerHaveTechnology()", false),
                ("IsDialogPlayed(any)", false),
                ("IsMissionByName(camp_1_1)", false),
                ("GetScreenObject(CityScreenView)", game.GetService<TransformsController>().GetView("CityScreenView")),
            ];
            // Lists are compared element by element, so the order of the cells counts: x is the
            // outer loop and y the inner one. A zone from x = 2 back to x = 1 contains no cell and
            // gives an empty list, not null.
            foreach (var (value, expected) in answers)
                Assert.Equal(expected, TutorialScripts.Evaluate(value));

            // The script selects and points at a button but never hides anything. That leaves
            // something on the screen for Destroy to remove.
            var script = TutorialScripts.Run(
                """
                IsScreenOpened CityScreenView
                  False: end
                ActivateTutorialObject IgnoreBlockerList=[OpenCraftButton]
                SetSelectionObject Circle CityScreenView/craft_button
                ShowPointer CityScreenView/craft_button
                """
            );
            game.Wait(Moment).CheckScreen("Tutorial script points");
            // While the script lives, this tap must not leave the town. The same tap after Destroy
            // must, which shows that the script was what held it back.
            game.Tap("Storage");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            script.Destroy(); // The quest has ended, but the script has not cleaned up.
            game.Wait(Moment).Tap("Storage");
            Assert.NotEqual(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void Scripts_can_perform_actions_in_the_town() =>
        PlaySession.Middle.Run(game =>
        {
            // The script below names a unit that does not exist, so this error is expected. The
            // lines after that one must still run, as the checks of the property, the craft page
            // and the camera show.
            game.AllowErrors("Cannot find unit with id nobody");
            var slot = game.GetService<UnitStorage>().GetBattleUnitByTemplateId("hero_1").ArtifactSlots[
                ArtifactSlot.MAIN_HAND
            ];
            var tab = game.GetService<CraftStorage>().GetCraftBuildingData("house_forge");
            // The last group is taken, so a craft page that simply stayed on its first group would
            // not pass if there are several.
            string group = tab.CraftData.AllCraftGroups[^1].Config.ID;
            bool isThere = false;
            // The subscription has to come before the script, or the end of the camera's move
            // could be missed.
            game.GetService<GameMessenger>().Subscribe<TutorialCameraMoveEndSignal>(_ => isThere = true);
            // The slot is made available twice and then unavailable once. A single "no" must be
            // enough to lock it, however often "yes" came before.
            TutorialScripts.Run(
                $"""
                ChangeUnitSlotAvailable hero_1 MAIN_HAND yes
                ChangeUnitSlotAvailable hero_1 MAIN_HAND yes
                ChangeUnitSlotAvailable hero_1 MAIN_HAND no
                ChangeUnitSlotAvailable nobody MAIN_HAND no
                SetCustomProperties lesson done
                SetCraftPage house_forge {group}
                MoveCamera CityLeft Time=0.5
                """
            );
            // One second is longer than the camera's move of 0.5 seconds, so its end signal must
            // have arrived by then.
            game.Wait(Moment);
            Assert.True(slot.IsTutorialLock);
            Assert.True(isThere);
            Assert.Equal("done", TutorialScripts.Evaluate("GetCustomProperties(lesson)"));
            // The group is checked only after the craft screen has opened, because opening it must
            // not replace the selection made by the script.
            game.SendUiMessage("show_craft_screen").Wait(Moment);
            Assert.Equal(group, tab.CraftData.CurrentSelectedGroup.Value);
            TutorialScripts.Run(
                $"MoveCamera CityCenter\nSendUIMessage GoToHomeScreen\nShowNewBuilding {tab.House.ID}\nShowNewRecipe make_axe_1"
            );
            // The building and the recipe are shown one after the other, and each stays until
            // Continue is tapped. The second picture therefore depends on the first tap.
            game.Wait(Moment * 3)
                .CheckScreen("Tutorial new building")
                .Tap("Continue")
                .Wait(Moment * 2)
                .CheckScreen("Tutorial new recipe")
                .Tap("Continue");
        });

    [Fact]
    public void A_restart_ends_a_script_and_removes_everything_it_has_shown() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The map is never opened here, so the trigger for it is still waiting when the game
            // restarts. The blocker and the selection are also still active then.
            TutorialScripts.Run(
                "meanwhile: ScreenOpenTrigger MapScreenView\nActivateTutorialObject\nSetSelectionObject Circle CityScreenView/craft_button\nRestartGame"
            );
            game.Pair.Step(5).WaitForTown();
            Assert.Null(SceneObject.Find(TutorialScripts.Name));
            // A blocker that survived the restart would swallow this tap, and the town would stay
            // the current screen.
            game.Wait(Moment).Tap("Storage");
            Assert.NotEqual(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void Every_node_finds_its_services_in_the_town_or_in_a_battle() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Reflection finds the nodes, so a new node class is checked without being listed
            // here. Each needs a public constructor without parameters, or CreateInstance throws
            // and the test fails.
            var nodes = typeof(TutorialUnit)
                .Assembly.GetTypes()
                .Where(type => type.IsSubclassOf(typeof(ScriptNode)) && !type.IsAbstract)
                .ToList();
            // Nodes that the town can serve are dropped, and only the rest are tried again in the
            // battle. What remains has a service that neither place provides, and Assert.Empty
            // names it.
            nodes.RemoveAll(IsServed);
            game.StartBattle("camp_1_6");
            nodes.RemoveAll(IsServed);
            Assert.Empty(nodes);
            game.GiveUp();

            // The container is looked up anew for each node, so the same function tests the town
            // first and the battle later. Only a BindingException counts as a missing service. Any
            // other exception ends the test.
            static bool IsServed(Type node)
            {
                try
                {
                    SceneServices.FindContainer().Inject(Activator.CreateInstance(node));
                }
                catch (BindingException)
                {
                    return false;
                }
                return true;
            }
        });

    [Fact]
    public void Scripts_can_restrict_hero_placement_before_a_battle() =>
        PlaySession.Middle.Run(game =>
        {
            game.StartBattle("camp_1_6");
            var ghosts = PlacementActions.GetService<GhostsController>();
            // The name and the role both come from the first ghost, which is also the one placed
            // later. The lookups by role therefore have to find this hero.
            string hero = ghosts.Ghosts[0].PlayerUnit.UnitTemlate;
            string role = ghosts.Ghosts[0].PlayerUnit.ClassRole.UnitClass;
            Assert.Equal("camp_1_6", TutorialScripts.Evaluate("GetCurrentBattleName()"));
            Assert.Equal(
                PlacementActions.GetService<RemoteBattleModel>().MaxStep.Value,
                TutorialScripts.Evaluate("GetCurrentBattleRounds()")
            );
            // No hero has been placed yet, so there is no lowest one and the answer is null. The
            // lookup by class already finds the hero, because it does not require a placed ghost.
            Assert.Null(TutorialScripts.Evaluate("GetLowerGhostOnFieldName()"));
            Assert.Equal(hero, TutorialScripts.Evaluate($"GetGhostOnFieldNameByClass({role})"));
            Assert.Same(
                ghosts.GetGhostCard(ghosts.Ghosts[0].UnitId).Object,
                TutorialScripts.Evaluate($"GetGhostByClass({role})")
            );

            TutorialScripts.Run($"SetActiveHeroName {hero}\nSetActiveCells [2,3]");
            game.Wait(Moment).CheckScreen("Tutorial cells");
            // The hero and the cell are exactly those that the script has allowed.
            game.PlaceHero(ghosts.Ghosts[0], new(2, 3));
            Assert.Equal(new Vector2(2, 3), TutorialScripts.Evaluate($"GetGhostCell({hero})"));
            // With a single hero on the field, the lowest and the highest are the same one.
            Assert.Equal(hero, TutorialScripts.Evaluate("GetLowerGhostOnFieldName()"));
            Assert.Equal(hero, TutorialScripts.Evaluate("GetHigherGhostOnFieldName()"));
            // The same node without a name, together with ClearActiveCells, takes back the limits
            // set above.
            TutorialScripts.Run("SetActiveHeroName\nClearActiveCells");
            game.Wait(Moment).GiveUp();
        });
}

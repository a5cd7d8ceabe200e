/*
 * Walks through the windows of a session and looks up objects by the pair of window name and
 * object name, as a tutorial script writes them. TransformsController does the lookup, and a null
 * result fails the test. Many names contain ids, which are read from the session's services. The
 * order of the taps matters, because each group of names is looked up after the walk has reached
 * its window.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.UI;

/// <summary>The tutorials find their targets by the names that the windows give them.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TutorialTargetTests
{
    [Fact]
    public void Every_tutorial_target_is_found_by_its_name() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The session must have a craft slot and a house with a request, since their ids
            // become parts of the names below.
            var craft = game.GetService<CraftSlotHandler>().CraftSlots[0];
            var request = game.GetService<PlayerHouses>()
                .AllHouses.First(house => house.ItemRequestData != null)
                .ItemRequestData;
            Find(
                "CityScreenView",
                "craft_button",
                "map_button",
                "barracks_button",
                "quest_button_new",
                "instant_craft_button",
                "slot_" + craft.CraftUid
            );
            Find(
                "TownScreenView",
                "house_school",
                $"house_request_{request.CitizenId}",
                $"house_request_citizen_{request.TargetId}_button"
            );
            game.Tap("Craft");
            // The name ends with the item id of the selected recipe, which is read from the cache
            // after the craft window has opened.
            Find(
                "CraftScreenView",
                "recipes_" + game.GetService<CacheDataController>().GetData<CraftItem>("CraftSelectedRecipe").ItemId
            );
            Find("CrossView", "CloseButton");
            game.ReturnToTown().Tap("Heroes");
            Find("BarracksScreenView", "unit_hero_1", "unit_hero_3");
            game.Tap("Hloin").Tap("GearSlot #1").Wait(1);
            // The artifact must not be worn by anyone, because the test goes on to look for its
            // equip button.
            var gear = game.GetService<ArtifactsStorage>().GetArtifactsBySlot.First(item => !item.IsEquipped);
            Find("ProfileScreenView", "next_hero", "slot_MAIN_HAND", "slot_OFF_HAND", $"item_{gear.ItemId}_back");
            // The equip button is looked up after a tap on the item itself. The tap uses the
            // object found by name, so the name must also lead to something that reacts.
            game.Tap(Place("ProfileScreenView", $"item_{gear.ItemId}_back").Object).Wait(1);
            Find("ProfileScreenView", $"item_{gear.ItemId}_equip");
            game.ReturnToTown().Tap("School");
            Find("BaseBuildingScreenView", "start_create_building", "force_upgrade_button", "finish_upgrade");
            game.Tap("Research").Wait(1);
            Find("TechnologyScreenView", "level_up_button", "technology_tree_technology_tech_heavy_armor");
            // The request is opened through its named object in the town, which shows that the
            // name belongs to a house that opens the request window.
            game.ReturnToTown().Tap(Place("TownScreenView", $"house_request_{request.CitizenId}").Object);
            Find("ItemRequestScreenView", "HighRequestPriceButton", "LowRequestPriceButton", "ConfirmRequestButton");
            game.ReturnToTown().Tap("Battle");
            Find("ActivitiesScreenView", "activities_Campaign");
            game.Tap("Campaign").Wait(1);
            Find("MapScreenView", "missions_camp_1_1", "missions_camp_1_6", "previous_campaign_button");
            // The mission's side panel is found without another tap after the campaign has opened.
            Find("MissionScreenView", "side_panel", "start_battle_button");

            // Gives the transform registered under both names. Its result is also used for taps,
            // so a missing name would break the walk there.
            RectTransform Place(string window, string name) =>
                game.GetService<TransformsController>().GetTransform(new() { ViewName = window, ObjectName = name });
            // Assert.All tries all names before it fails, so one run reports each missing name of
            // the window.
            void Find(string window, params string[] names) =>
                Assert.All(names, name => Assert.NotNull(Place(window, name)));
        });

    [Fact]
    public void Unplaced_heroes_are_found_by_their_cards() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.StartBattle("camp_1_6");
            // These cards are named after the id of the unit, unlike the barracks entries above,
            // which use names such as hero_1.
            Assert.All(
                PlacementActions.UnplacedHeroes,
                hero =>
                    Assert.NotNull(
                        game.GetService<TransformsController>()
                            .GetTransform(
                                new() { ViewName = "PreBattleScreenView", ObjectName = "units_" + hero.UnitId }
                            )
                    )
            );
        });
}

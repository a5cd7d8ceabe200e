/*
 * Plays sessions on the craft screen: taps choose tabs, recipes and merges, and the assertions
 * compare the cached selection, the storage and the visible objects. Each test picks a stage of
 * the game (New, Middle or Late) and passes its session to Run as a callback. Materials, recipes
 * and gear are arranged from within the session, mostly before the screen that depends on them is
 * opened; some tests change them later on purpose, to see whether the screen follows.
 * SelectedRecipe and SelectedTab are evaluated anew at each use, so they have to be read after the
 * tap they are meant to check. The last two tests look at the contents of chests instead.
 */
namespace Korvo.Tests.Craft;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.UI;

/// <summary>Sessions in which the player selects and starts recipes.</summary>
public sealed class CraftScreenSessionTests : CraftFixture
{
    /// <summary>
    /// The id has no rarity. A test that needs a certain one appends it, as in "_epic".
    /// </summary>
    const string BetterSword = "wpn_sword_warrior_02";

    /// <summary>
    /// Null if nothing is selected, so a comparison fails with a readable message instead of an
    /// exception.
    /// </summary>
    string SelectedRecipe =>
        _pair.GetService<CacheDataController>().GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME)?.ItemId;

    /// <summary>The name of the selected tab. Its label must be selected too, or it would be white on white.</summary>
    static string SelectedTab =>
        Assert
            .Single(Screen.FindObjects("BuildingTab"), tab => tab.GetComponent<Box>().IsChosen)
            .GetComponentsInChildren<Label>(false)
            .Single(label => label.IsChosen && label.Text != "!")
            .Text;

    [Fact]
    public void A_new_player_can_fill_all_craft_slots_and_then_sees_a_message() =>
        New.Drawn.Run(() =>
        {
            Game.Tap("Tap to craft").CheckScreen("Craft screen of a new player");
            Assert.Empty(Screen.FindObjects("Merging"));
            Game.Tap("tabs/Forge").Tap("Armour").Tap("StartButton").ExpectVisible("Crafting started");
            SelectRecipe("Sawmill", "make_plank").Tap("StartButton");

            // The second tap comes before the reply to the first one, which already reserves the last slot.
            var ui = _pair.GetService<UIMessenger>();
            // Raised directly, back to back, because a normal tap would wait in between and let
            // the reply arrive.
            ui.Raise("RecipeClick");
            ui.Raise("RecipeClick");
            Game.Wait(1.5).WaitForIdle();
            // Two crafts were started with the button before, so a total of 3 means that only one
            // of the two clicks counted.
            Assert.Equal(3, Storage.AllActiveCraftCount);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);

            // The slots are still occupied, so the same button now has to give the message instead
            // of a fourth craft.
            Game.Wait(8)
                .Tap("Craft")
                .Tap("StartButton")
                .ExpectVisible("notifications.no_free_production_slots".Translate());
            Game.Wait(3)
                .Tap("one more slot")
                .CheckScreen("One more slot")
                .Tap("To the shop")
                .ExpectVisible("Royal treasure");
        });

    [Fact]
    public void Tapping_on_after_filling_the_last_slot_does_not_hit_town_buttons() =>
        Middle.Run(() =>
        {
            // A point on the screen, not the name of an object: the tap lands there even after the
            // button has gone. It is valid only for the size set in the next line.
            const string placeOfStartButton = "1130,634";
            Game.Resize(1280, 720).Tap("Craft").Tap("tabs/Sawmill");
            // Some of the eight taps come after the last slot is filled. These are the ones that
            // could hit something in the town.
            for (int taps = 0; taps < 8; taps++)
                Game.TapWithoutWaiting(placeOfStartButton).Wait(0.8);
            // While the player keeps tapping, the craft screen has to stay open although no slot
            // is free. It may close only after the pause that follows.
            Assert.Equal(
                (0, "CraftScreenNode"),
                (_pair.GetService<Player>().FreeSlotsCount.FreeSlotsCount, Screen.CurrentNode)
            );
            Game.Wait(1).WaitForIdle();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void Buying_a_craft_slot_returns_to_the_town() =>
        Middle.Run(() =>
        {
            // The gems have to be there before the purchase, which is confirmed with "Spend".
            ChangeOnServer(turn => turn.Grant(ItemType.COIN.Of("hard", 1000)));
            // Read before the purchase, so the test doesn't depend on how many slots this stage
            // starts with.
            int slots = _pair.GetService<PlayerLimits>().CraftSlotsCount;
            Game.Tap("Craft").Tap("one more slot").Tap("Buy").Tap("Spend").Wait(1);
            Assert.Equal(slots + 1, _pair.GetService<PlayerLimits>().CraftSlotsCount);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void After_forging_going_back_from_the_recipes_leads_to_the_town() =>
        Late.Run(() =>
        {
            // The first step back leaves the forging and brings up a question; the second one
            // leaves the recipes. The forging screen must not turn up again in between.
            Game.Tap("Craft").Tap("Forge").Tap("Forge it yourself").Wait(1).GoBack().Tap("Give up").GoBack();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.False(DialogWindow.IsAnyShowed);
            Game.Tap("Craft").Tap("Forge it yourself").Wait(1).GoBack().Tap("Just craft it");
            // This time the craft screen is opened from the building, so going back has to end
            // there and not in the town.
            Game.Tap("Forge").Tap("Craft").GoBack();
            Assert.Equal("BaseBuildingScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void The_craft_screen_shows_missing_ingredients_and_unlock_requirements() =>
        New.Run(() =>
        {
            // One ingot less than the sword needs, which gives the "1/2" below.
            SetMaterial("ingot", 1);
            // Owning the recipe is not enough: it stays locked until level 2, which is a different
            // obstacle from missing ingredients.
            ChangeOnServer(turn => turn.Grant(ItemType.RECIPE.Of("make_sword_2")));
            Game.Tap("Craft");
            SelectRecipe("Forge", "make_sword_1")
                .ExpectVisible("1/2") // Ingots.
                .Tap("Ingredients missing")
                .CheckScreen("Recipe without ingredients");
            SelectRecipe("Forge", "make_sword_2").ExpectVisible("Level 2").CheckScreen("Locked recipe");
            Assert.Empty(Screen.FindObjects("StartButton"));
            // Tapping "Ingredients missing" must not have started a craft either.
            Assert.Empty(Storage.AllActiveCrafts);
        });

    [Fact]
    public void A_recipe_unlocked_while_the_screen_is_open_is_listed_at_once() =>
        New.Run(() =>
        {
            Game.Tap("Craft");
            // Counted before the grant. The screen is not reopened afterwards, so the additional
            // tile can only come from an update of the open list.
            int recipes = Screen.FindObjects("RecipeTile").Length;
            ChangeOnServer(turn => turn.Grant(ItemType.RECIPE.Of("make_axe_1")));
            Game.WaitForIdle();
            Assert.Equal(recipes + 1, Screen.FindObjects("RecipeTile").Length);
        });

    [Fact]
    public void Materials_missing_for_the_next_building_lead_to_their_recipes() =>
        Middle.Drawn.Run(() =>
        {
            // Leaves the next building short of both materials. Planks become the first
            // "MissingForGoal" entry and ingots the second.
            SetMaterial("plank", 3);
            SetMaterial("ingot", 1);
            Game.Tap("Craft").ExpectVisible("Next goal: Forge").CheckScreen("Craft screen with the next building");
            Game.Tap("MissingForGoal");
            Assert.Equal("make_plank", SelectedRecipe);
            Assert.Equal("Sawmill", SelectedTab);
            // Starts from the merges, so the second entry has to leave that list as well as switch
            // the tab.
            Game.Tap("Merging").Tap("MissingForGoal #2");
            Assert.Equal("make_ingot", SelectedRecipe);
            Assert.Equal("Mine", SelectedTab);
            Game.Tap("next building").ExpectVisible("Forge");
            Assert.Equal("BaseBuildingScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void The_craft_screen_names_the_building_or_research_that_needs_materials() =>
        Middle.Run(() =>
        {
            SetMaterial("plank", 3);
            SetMaterial("ingot", 1);
            Game.Tap("Sawmill").Tap("Craft what's missing").ExpectVisible("Next goal: Sawmill").ReturnToTown();
            Game.Tap("School").Tap("Research").Tap("hammer").Tap("Craft what's missing");
            // The goal set by the building or the research lasts only for that visit. Opened from
            // the town again, the screen returns to the next building.
            Game.ExpectVisible("Next goal: Bigger Bellows")
                .ReturnToTown()
                .Tap("Craft")
                .ExpectVisible("Next goal: Forge");
        });

    [Fact]
    public void Favourite_recipes_have_their_own_list() =>
        Middle.Run(() =>
        {
            Game.Tap("Craft").Tap("Favourites").ExpectVisible("Nothing here yet").CheckScreen("No favourites");
            SelectRecipe("Mine", "make_ingot").Tap("favourite").Tap("Town");
            Assert.Equal("make_ingot", SelectedRecipe);
            Assert.Single(Screen.FindObjects("RecipeTile"));
            // Removing the only favourite while its list is shown has to empty the list at once,
            // and "All" has to lead out of the empty list to a recipe again.
            Game.Tap("favourite").ExpectVisible("Nothing here yet").Tap("All").ExpectVisible("Ingredients");
        });

    [Fact]
    public void A_merge_can_be_a_favourite_too() =>
        Middle.Run(() =>
        {
            Game.Tap("Craft").Tap("Merging");
            // Remembered before the list changes, since switching to the favourites may select
            // something else.
            string merge = SelectedRecipe;
            Game.Tap("favourite").Tap("Favourites");
            Assert.Equal(merge, SelectedRecipe);
            Assert.Single(Screen.FindObjects("RecipeTile"));
        });

    [Fact]
    public void Recipe_cards_page_through_their_group_and_stop_at_its_ends() =>
        Late.Drawn.Run(() =>
        {
            Game.Tap("Craft").Tap("Forge").Tap("Armour");
            // Kept for the whole session as the expected order of the cards. The check below makes
            // sure that the "Armour" filter is in effect.
            var group = Storage.SelectedCraftData.GroupedItems;
            Assert.All(group, recipe => Assert.Equal("category_recipe_armour", recipe.recipeConfig.Types));
            Game.CheckScreen("Craft screen of a master")
                .Tap("RecipeTile")
                .Tap("Mastery")
                .CheckScreen("Card of a recipe")
                .Tap("previous");
            // The card was opened from the first tile, so "previous" has nowhere to go and must
            // not wrap round to the last recipe.
            Assert.Equal(group[0].ItemId, SelectedRecipe);

            // One tap more than needed: in a group of four, three taps reach the last card and the
            // fourth must leave it there.
            foreach (var _ in group)
                Game.Tap("next");
            Assert.Equal(group[^1].ItemId, SelectedRecipe);

            // Going back keeps the recipe that was paged to, not the one whose tile was tapped.
            // The group needs at least two recipes for this.
            Game.Tap("previous").GoBack();
            Assert.Equal(group[^2].ItemId, SelectedRecipe);
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
        });

    /// <summary>
    /// The number is both the crafts started and the better swords used up: "Use it" starts one
    /// craft and costs one sword, "Keep it" changes neither.
    /// </summary>
    [Theory]
    [InlineData("Use it", 1), InlineData("Keep it", 0)]
    public void Using_a_better_item_than_required_needs_confirmation(string answer, int crafts) =>
        Late.Run(() =>
        {
            // Clears the swords of this kind first, so that the epic one granted next is the one
            // the recipe has to take.
            RemoveGear(BetterSword);
            ChangeOnServer(turn =>
            {
                turn.Grant(ItemType.ITEM.Of(BetterSword + "_epic"));
                turn.IncreaseCraftCount("make_sword_3", 1);
            });
            // Counted after the grant, so the epic sword is included.
            long betterSwords = CountOwned(BetterSword);
            Game.Tap("Craft");
            SelectRecipe("Forge", "make_sword_3").Tap("by hand").Tap("StartButton").Tap(answer);
            Assert.Equal(crafts, Storage.AllActiveCraftCount);
            Assert.Equal(betterSwords - crafts, CountOwned(BetterSword));
        });

    [Fact]
    public void Without_a_matching_rune_a_button_leads_to_the_laboratory() =>
        Late.Run(() =>
        {
            // The message opens the popup directly, without a rune recipe or an upgrade leading to
            // it.
            Game.Tap("Storage")
                .SendUiMessage("show_create_rune_cunfirm_popup_node")
                .Tap("To the laboratory")
                .WaitForIdle();
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            Assert.Equal("Laboratory", SelectedTab);
            Assert.IsType<RuneItem>(Storage.GetRecipeData(SelectedRecipe).MainItemResult);
        });

    [Fact]
    public void A_building_opens_the_craft_screen_at_its_own_tab() =>
        Late.Run(() =>
        {
            // Returning to the town comes first in each round, because the second building can't
            // be tapped from the craft screen of the first.
            foreach (string building in (string[])["Forge", "Workshop"])
            {
                Game.ReturnToTown().Tap(building).Tap("Craft");
                Assert.Equal(building, SelectedTab);
            }
        });

    /// <summary>
    /// The tab is opened once before the changes and has to be selected again when the screen is
    /// reopened.
    /// </summary>
    [Theory]
    [InlineData("Town"), InlineData("Forge")]
    public void The_reopened_craft_screen_shows_the_latest_state(string tab) =>
        New.Run(() =>
        {
            // A sword needs two ingots. The player has four at first, and then one.
            Game.Tap("Craft").Tap($"tabs/{tab}").ExpectVisible("4/2").ReturnToTown();
            SetMaterial("ingot", 1);
            // The workshop arrives in the same turn as the bow recipe, and its tab has to appear
            // without a restart.
            ChangeOnServer(turn => turn.Grant(ItemType.RECIPE.Of("make_bow_1"), ItemType.BUILD.Of("house_workshop")));
            Game.ReturnToTown()
                .Tap("Craft")
                .ExpectVisible("1/2")
                .ExpectVisible("Ingredients missing")
                .ExpectVisible("tabs/Workshop");
            Assert.Equal(tab, SelectedTab);
        });

    [Fact]
    public void After_the_last_merge_of_a_group_the_next_group_is_shown() =>
        Late.Run(() =>
        {
            // After this, the two catalysts granted below are the only ones of their kind, so a
            // single merge exhausts the group.
            RemoveGear("catalyst_01");
            ChangeOnServer(turn => turn.GrantBeyondLimits(ItemType.CATALYST.Of("catalyst_01", 2)));
            _pair.GetService<TimeoutsStorage>().Start(TimeoutType.MergeStartFor100Sucess, 3600);
            Game.Tap("Craft").Tap("Merging").Tap("tabs/Laboratory").Tap("Catalysts").Tap("StartButton");
            Assert.Equal("merge_catalyst_02", OnlySlot.craftItem.ItemId);
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            // The tiles have to match the group that is selected now; a differing number would
            // mean that the old list is still shown.
            Assert.Equal(Storage.SelectedCraftData.GroupedItems.Count, Screen.FindObjects("RecipeTile").Length);
        });

    [Fact]
    public void A_loot_chest_of_a_mission_shows_its_contents() =>
        Late.Run(() =>
            Game.OpenMap("camp_1_5").Tap("LootChest").ExpectVisible("In the chest").CheckScreen("What a chest holds")
        );

    [Theory]
    [InlineData("chest_iron"), InlineData("chest_gold"), InlineData("chest_runic")]
    public void A_chest_shows_just_the_rarities_of_its_gear(string id) =>
        New.Run(() =>
        {
            var chest = (ItemChest)_pair.GetService<ItemFactory>().GetItem(ItemType.LOOTBOX.Of(id), null);
            // The popup takes its chest from the cache, so the cache has to be filled before the
            // message is sent.
            Game.SetUiCache(UIConst.SELECTED_CHEST_CACHE_NAME, chest)
                .SendUiMessage("ShowChestRewardDescriptionPopupNode");
            var all = Enum.GetValues<Rarity>().Where(rarity => rarity != Rarity.None).ToArray();
            // Both sides are filtered from the same list and so have the same order. A rarity that
            // is shown outside the chest's range, or missing within it, makes them differ.
            Assert.Equal(
                all.Where(rarity => rarity >= chest.MinArtifactsRarity && rarity <= chest.MaxArtifactsRarity),
                all.Where(x => Screen.Texts.Contains($"{x}"))
            );
        });
}

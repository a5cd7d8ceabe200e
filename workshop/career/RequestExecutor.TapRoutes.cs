/*
 * Holds the tap routes by which the client itself is made to send a planned request. Execute gets
 * a variant and a route from FindTapRoute, and ShouldTap lets through the first of each variant
 * and then every 25th repeated action. TryByTaps returns to the town, refreshes the player, runs
 * the route and watches for an accepted request. A PlayException inside a route is caught there
 * and reported. If there is no route, or no matching request was accepted, Execute sends the
 * request directly.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Technology;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

// The taps by which a player makes each request, starting in the town.
sealed partial class RequestExecutor
{
    DynamicConfig Config => game.GetService<DynamicConfig>();
    ArtifactsStorage Inventory => game.Inventory;

    /// <summary>
    /// Finds the taps that make a request; null if there are none. The text in the result names a variant of the
    /// request. The first request of each variant is always made by taps.
    /// </summary>
    (string Variant, Action TapRoute)? FindTapRoute(RemoteEventName name, IRemoteData request)
    {
        // Recipes, slots and items are looked up here, before it is decided whether to tap. The
        // route is only a delegate, which runs if ShouldTap agrees.
        switch (name, request)
        {
            case (craft_start, CraftRequestDto craft):
                var recipe = Config.CraftRecipes.Find(recipe => recipe.Id == craft.CraftId);
                return recipe == null ? null : (recipe.TemplateId, () => CraftRecipe(recipe));
            case (merge_start, CraftRequestDto merge):
                // The variant does not mention the catalyst, so merges with and without one count
                // as repeats of each other.
                return (
                    merge.CraftId,
                    () => MergeItems(Config.CraftRecipesMap[merge.CraftId], merge.CatalystId != null)
                );
            case (craft_collect, TakeCraftRequestDto taken):
                var slot = game.GetService<CraftStorage>().AllActiveCrafts.Find(slot => slot.CraftUid == taken.Uid);
                // Every merge is a variant of its own through its CraftUid, so its first
                // collection is tapped and its outcome reported. Ordinary crafts share the empty
                // variant and are mostly collected directly.
                return slot == null ? null : (slot.IsMergeRecipe ? slot.CraftUid : "", () => CollectCraft(slot));

            // Without a bubble there is nothing to tap yet, so the request is sent directly.
            case (house_collect_res, ExtractedResourcesCollectRequestModel { HouseType: var type })
                when HasBubble(type):
                return (
                    type,
                    () => game.TapElementOf(thing => thing is CityHouse house && house.Type == type, "bubble")
                );
            case (upgrade_house, UpgradeHouseData house):
                return (house.HouseID, () => OpenHouse(house.HouseID).Tap("affordable"));
            case (complete_upgrade_house, CompleteUpgradeHouseData house):
                return (house.HouseID, () => OpenHouse(house.HouseID).Tap("finish"));
            case (worket_set, WorkerSlotModel place):
                return (place.HouseType, () => AssignWorker(place.WorkerId, place.HouseType));
            case (tech_learn, TechnologyLevelupRequestDto step):
                return (step.TechId, () => ResearchTechnology(step.TechId));

            case (city_request_complete, ItemRequestUseModel answer):
                // Separates requests that name an item from those that do not, so the first of
                // each kind is tapped. TryByTaps also accepts city_request_some_items_complete as
                // the result.
                return (answer.ItemUID == null ? "" : "piece", () => AcceptTrade(answer.RequestId));
            case (city_request_reject, ItemRequestUseModel answer):
                return ("", () => game.OpenTrade(answer.RequestId).Tap("reject"));
            // Needs at least one item; an empty list reaches the default and is sent directly. The
            // route sells the first item only, and IsEquivalent lets a plain item_sell count for
            // the pack.
            case (item_sell_pack, SellItemDto { ItemsToSell: [var first, ..] }):
                var item = Inventory.GetItemByUid(first);
                return item == null ? null : ("", () => SellItem(item));

            case (unit_unlock, UnitUpRequestDto hero):
                return (hero.UnitId, () => UnlockHero(hero.UnitId));
            // Has to come before the general unit_up case, which matches level-ups as well. The
            // suffix "star" there keeps the two variants of a hero apart.
            case (unit_up, UnitUpRequestDto { EventCmd: UnitUpRequestDto.LEVEL_UP_CMD_EVENT } hero):
                return (hero.UnitId, () => OpenHero(hero.UnitId).Tap("Level up").Tap("Up one level"));
            case (unit_up, UnitUpRequestDto hero):
                return ($"{hero.UnitId} star", () => OpenHero(hero.UnitId).Tap("Add a star").Tap("Buy the star"));
            case (equip_artifact, ModeHeroArtifactData gear):
                if (Inventory.GetItemByUid(gear.ArtifactId) is not ItemArtifact piece)
                    return null;
                // One variant for each hero and slot, whatever the piece, because the taps differ
                // only in what is picked from the shelf.
                return ($"{gear.UnitId} {piece.Config.Slot}", () => EquipGear(gear.UnitId, piece));

            // Null makes Execute send the request directly, so a request without a case here still
            // works.
            default:
                return null;
        }
    }

    // ---- buildings ----

    static string GetBuildingName(string building) => $"{building}.name".Translate();

    /// <summary>
    /// The id belongs to one level of a house; the config gives the building type, whose translated
    /// name is the text to tap.
    /// </summary>
    Driver OpenHouse(string houseId) => game.Tap(GetBuildingName(Config.GetHouseConfig(houseId).Type));

    /// <summary>
    /// If the widget is null the whole expression is null, and the comparison makes that false.
    /// </summary>
    bool HasBubble(string building) =>
        game.GetService<PlayerHouses>().GetHouseByType(building).ExtractedResourceForHouseWidget?.IsBubbleShowed()
        == true;

    void AssignWorker(string worker, string building)
    {
        game.Tap(GetBuildingName(HousesConst.TOWN_HALL_HOUSE)).Tap("Workers");
        // Must follow the taps that open the Workers window, because only elements on the screen
        // are found. The index takes the first match, so worker and workplace must both be shown.
        var card = Screen.FindElementsOf(thing => thing is WorkerUnit one && one.Id == worker, "WorkerCard")[0];
        var place = Screen.FindElementsOf(
            thing => thing is TownHallBuilding one && one.BuildingId == building,
            "Workplace"
        )[0];
        game.Drag(Driver.GetScreenPoint(card), Driver.GetScreenPoint(place));
    }

    void ResearchTechnology(string technology)
    {
        // The waits of 1.5 seconds give each view time to appear before the next tap looks for its
        // element.
        game.Tap(GetBuildingName(HousesConst.SCHOOL_HOUSE)).Tap("Research").Wait(ShortWait);
        game.TapElementOf(thing => thing is TechnologyItem one && one.Id == technology, "badge")
            .Wait(ShortWait)
            .Tap("Learn");
    }

    // ---- crafts ----

    void CraftRecipe(CraftRecipeDto recipe)
    {
        game.Tap("Craft");
        // The window may open in merge mode, so this switches back before the recipe is selected.
        if (game.GetService<CraftStorage>().IsMergeModeActive)
            game.Tap("Crafting");
        SelectRecipe(recipe);

        // A visible StartButton means that there is no forge to deal with, and it is simply
        // tapped. If it is hidden, the checkbox decides: present, it is cleared and the
        // StartButton tapped; missing, the craft is forged.
        bool isForgeOffered = !Driver.IsVisible("StartButton");
        // The first craft of each recipe must be forged by hand, so the checkbox is missing.
        bool mustForge = isForgeOffered && !Driver.IsVisible("by hand");
        if (mustForge)
        {
            // Forging ends with its own Collect, so the StartButton must not be tapped afterwards.
            // IsEquivalent accepts the minigame request in place of craft_start.
            game.Tap("Forge it yourself").WaitForForge().DoForgeWork().Tap("Collect");
            return;
        }

        if (isForgeOffered)
            game.Tap("by hand"); // clears the checkbox
        game.Tap("StartButton");
    }

    void MergeItems(CraftRecipeDto recipe, bool hasCatalyst)
    {
        game.Tap("Craft").Tap("Merging");
        SelectRecipe(recipe);
        game.Tap("StartButton").Wait(ShortWait);
        if (hasCatalyst)
            game.Tap("catalyst").Tap("CatalystChoice").Wait(ShortWait);
        // Has to be read before "brew" is tapped and after the catalyst is chosen, so that the
        // chance reported is that of this merge. The first six characters of the template id are
        // cut off.
        report(
            $"started a merge for {recipe.TemplateId[6..]}, with a chance of {Screen.FindObjects("percent")[0].GetComponent<Label>().Text}"
        );
        game.Tap("brew");
    }

    /// <summary>Opens one recipe group of the building after the other, until it can tap the recipe.</summary>
    void SelectRecipe(CraftRecipeDto recipe)
    {
        bool IsRecipe(object thing) => thing is CraftItem shown && shown.ItemId == recipe.TemplateId;
        game.Tap($"tabs/{GetBuildingName(recipe.HouseType)}");
        // Group numbers in the tap path start at 1. With two groups and the recipe in neither, #1
        // and #2 are tapped, then 2 >= 3 is false and the loop ends; the tap below then has no
        // tile to find. A recipe that is visible at once needs no group.
        int group = 1;
        while (Screen.FindElementsOf(IsRecipe, "RecipeTile") is [] && Screen.FindObjects("RecipeGroup").Length >= group)
        {
            game.Tap($"RecipeGroup #{group}");
            group++;
        }
        game.TapElementOf(IsRecipe, "RecipeTile", list: "recipes");
    }

    void CollectCraft(CraftSlot slot)
    {
        // Result id and count are noted before the tap, because the merge is judged by comparing
        // the count afterwards: 4 growing to 5 is a success, an unchanged 4 a failure.
        string resultId = slot.craftItem.MainItemResult.ItemId;
        long countBefore = Inventory.GetTotalItemCount(resultId);
        game.Wait(ShortWait * 2); // The server considers the craft finished a moment before the client does.
        game.TapElementOf(thing => thing is CraftSlot one && one.CraftUid == slot.CraftUid, "TakeCraftButton")
            .Wait(ShortWait);
        if (!slot.IsMergeRecipe)
            return;

        report(Inventory.GetTotalItemCount(resultId) > countBefore ? "the merge succeeded" : "the merge failed");
        // Only the first merge and merges of precious items show a popup.
        for (int i = 0; i < 10 && Screen.CurrentNode == "MergeItemPopupNode"; i++)
        {
            // The button may not be there yet while the popup is open, so a round without it
            // waits. Ten rounds are the limit, which is about 15 seconds if the button never
            // shows.
            if (Driver.IsVisible("take"))
                game.Tap("take");
            else
                game.Wait(ShortWait);
        }
    }

    // ---- trade ----

    void AcceptTrade(string request)
    {
        string thanks = "request.thanks".Translate();
        game.OpenTrade(request);
        // Which button an offer has is known only once it is open, so the translated thanks is
        // looked for first and "Deal!" is the fallback.
        game.Tap(Driver.IsVisible(thanks) ? thanks : "Deal!");
        if (Screen.CurrentNode == "RequestConfirmPopupNode")
            game.Tap("request.give".Translate());
    }

    void SellItem(ItemBase item)
    {
        // The item is reached through its tab and inner tab, so both are searched for here.
        // Aggregate categories are skipped, and First throws if no other category contains the
        // item.
        var (tab, inner) = Inventory
            .MainCategories.SelectMany(tab => tab.SubCategories.Select(inner => (tab, inner)))
            .First(place => !place.inner.IsAggregateCategory && place.inner.Items.Contains(item));
        game.Tap("Storage")
            .TapElementOf(thing => thing == tab, "StorageTab")
            .TapElementOf(thing => thing == inner, "StorageSubTab");
        // Compares with the item itself and not its template, so another item of the same kind is
        // not sold instead.
        game.TapElementOf(thing => thing == item, "StoredGear", list: "shelf").Tap("Sell").Tap("confirm");
    }

    // ---- heroes ----

    void UnlockHero(string hero) =>
        game.Tap("Heroes").TapElementOf(thing => thing is PlayerUnit one && one.Id == hero, "invite").Wait(ShortWait);

    /// <summary>
    /// Expects a hero id and taps the hero's display name, then waits for the page, so callers can
    /// tap its buttons at once.
    /// </summary>
    Driver OpenHero(string hero) =>
        game.Tap("Heroes").Tap(game.GetService<UnitStorage>().GetBattleUnit(hero).NameLocale).Wait(ShortWait);

    void EquipGear(string hero, ItemArtifact piece)
    {
        // The slot must be tapped before the shelf is searched. It is matched by the slot in the
        // piece's config, so the caller does not pass one.
        OpenHero(hero)
            .TapElementOf(thing => thing is ArtifactSlotData place && place.Slot == piece.Config.Slot, "GearSlot")
            .Wait(ShortWait);
        game.TapElementOf(thing => thing == piece, "ShelfGear", list: "shelf").Tap("Equip");
    }
}

/*
 * Turns a planned server request into the taps that make the client send it. WayTo picks a case by
 * request name and body type and returns a key with an action that has not run yet. Do taps only
 * for a key it has not met; Try goes home first, so the ways start in the town, and listens for
 * the client's own request. With no way, a known key or a failed try, Do asks the server directly.
 * The helpers need their windows opened in the order written, because each tap works on what the
 * one before has brought up.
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

// The ways that lead there, from the town on.
sealed partial class Hands
{
    DynamicConfig Config => game.Get<DynamicConfig>();
    ArtifactsStorage Inventory => game.Inventory;

    /// <summary>
    /// How he does by taps what the request asks for, and what sets it apart from others of its name: the first of each
    /// is always tapped. Null if there is nothing to tap.
    /// </summary>
    (string What, Action Way)? WayTo(RemoteEventName name, IRemoteData body)
    {
        // What is looked up here is looked up at once and may end in null; the taps wait in the
        // lambda until Try calls it.
        switch (name, body)
        {
            case (craft_start, CraftRequestDto craft):
                var recipe = Config.CraftRecipes.Find(recipe => recipe.Id == craft.CraftId);
                return recipe == null ? null : (recipe.TemplateId, () => Craft(recipe));
            case (merge_start, CraftRequestDto merge):
                // The key is the same with and without a catalyst, so only the first merge of a
                // CraftId is tapped, whichever kind it is.
                return (merge.CraftId, () => Merge(Config.CraftRecipesMap[merge.CraftId], merge.CatalystId != null));
            case (craft_collect, TakeCraftRequestDto taken):
                var slot = game.Get<CraftStorage>().AllActiveCrafts.Find(slot => slot.CraftUid == taken.Uid);
                // Each merge has its own CraftUid as key and so is collected by taps, which lets
                // Collect tell how it ended. Ordinary crafts share the empty key, so only the
                // first of them is tapped.
                return slot == null ? null : (slot.IsMergeRecipe ? slot.CraftUid : "", () => Collect(slot));

            // Too little for a bubble would soon have one.
            case (house_collect_res, ExtractedResourcesCollectRequestModel { HouseType: var type })
                when HasBubble(type):
                return (type, () => game.TapOn(thing => thing is CityHouse house && house.Type == type, "bubble"));
            case (upgrade_house, UpgradeHouseData house):
                return (house.HouseID, () => OpenHouse(house.HouseID).Tap("affordable"));
            case (complete_upgrade_house, CompleteUpgradeHouseData house):
                return (house.HouseID, () => OpenHouse(house.HouseID).Tap("finish"));
            case (worket_set, WorkerSlotModel place):
                return (place.HouseType, () => Employ(place.WorkerId, place.HouseType));
            case (tech_learn, TechnologyLevelupRequestDto step):
                return (step.TechId, () => Learn(step.TechId));

            case (city_request_complete, ItemRequestUseModel answer):
                return (answer.ItemUID == null ? "" : "piece", () => Agree(answer.RequestId));
            case (city_request_reject, ItemRequestUseModel answer):
                return ("", () => game.OpenTrade(answer.RequestId).Tap("reject"));
            // The pattern needs at least one item; an empty list falls through to the default and
            // gives null.
            case (item_sell_pack, SellItemDto { ItemsToSell: [var first, ..] }):
                var item = Inventory.GetItemByUid(first);
                return item == null ? null : ("", () => Sell(item));

            case (unit_unlock, UnitUpRequestDto hero):
                return (hero.UnitId, () => Invite(hero.UnitId));
            // Must stand before the general unit_up, which would take level-ups too. The key here
            // is the bare UnitId and the other adds "star", so a hero's first level and his first
            // star are both tapped.
            case (unit_up, UnitUpRequestDto { EventCmd: UnitUpRequestDto.LEVEL_UP_CMD_EVENT } hero):
                return (hero.UnitId, () => OpenHero(hero.UnitId).Tap("Level up").Tap("One level"));
            case (unit_up, UnitUpRequestDto hero):
                return ($"{hero.UnitId} star", () => OpenHero(hero.UnitId).Tap("Add a star").Tap("Buy the star"));
            case (equip_artifact, ModeHeroArtifactData gear):
                if (Inventory.GetItemByUid(gear.ArtifactId) is not ItemArtifact piece)
                    return null;
                // The key joins hero and slot, so another piece for the same slot of the same hero
                // is already known.
                return ($"{gear.UnitId} {piece.Config.Slot}", () => Dress(gear.UnitId, piece));

            default:
                return null;
        }
    }

    // ---- buildings ----

    static string NameOf(string building) => $"{building}.name".Translate();

    /// <summary>
    /// Takes the id of a house level, finds the building's type in the config and taps the
    /// translated name of that type.
    /// </summary>
    Driver OpenHouse(string level) => game.Tap(NameOf(Config.GetHouseConfig(level).Type));

    /// <summary>
    /// A missing widget gives null, which the comparison turns into false, so WayTo finds no way.
    /// </summary>
    bool HasBubble(string building) =>
        game.Get<PlayerHouses>().GetHouseByType(building).ExtractedResourceForHouseWidget?.IsBubbleShowed() == true;

    void Employ(string worker, string building)
    {
        game.Tap(NameOf(HousesConst.TOWN_HALL_HOUSE)).Tap("Workers");
        // Card and workplace are looked up only once the Workers window is open. The first match
        // of each is taken, so both have to be on the screen by then.
        var card = Sight.FindOn(thing => thing is WorkerUnit one && one.Id == worker, "WorkerCard")[0];
        var place = Sight.FindOn(thing => thing is TownHallBuilding one && one.BuildingId == building, "Workplace")[0];
        game.Drag(Driver.PlaceOf(card), Driver.PlaceOf(place));
    }

    void Learn(string technology)
    {
        game.Tap(NameOf(HousesConst.SCHOOL_HOUSE)).Tap("Research").Wait(Moment);
        game.TapOn(thing => thing is TechnologyItem one && one.Id == technology, "badge").Wait(Moment).Tap("Learn");
    }

    // ---- crafts ----

    void Craft(CraftRecipeDto recipe)
    {
        game.Tap("Craft");
        // Merge mode may still be on from before, and the recipes to craft are then behind the
        // other tab.
        if (game.Get<CraftStorage>().IsMergeModeActive)
            game.Tap("Crafting");
        Choose(recipe);
        // Three cases: with a StartButton in sight he taps it; without one but with "by hand" he
        // taps that first, and the StartButton after it; with neither he must forge, and collects
        // at once. Try takes the request minigame as done too.
        bool isForgeOffered = Sight.Find("StartButton") is [];
        // The first of its kind is always made by hand.
        if (isForgeOffered && Sight.Find("by hand") is [])
            game.Tap("Forge it yourself").AwaitForge().Smith().Tap("Collect");
        else
            (isForgeOffered ? game.Tap("by hand") : game).Tap("StartButton");
    }

    void Merge(CraftRecipeDto recipe, bool hasCatalyst)
    {
        game.Tap("Craft").Tap("Merging");
        Choose(recipe);
        game.Tap("StartButton").Wait(Moment);
        if (hasCatalyst)
            game.Tap("catalyst").Tap("CatalystChoice").Wait(Moment);
        // Read after the catalyst is in and before the brewing, so it is the chance this merge
        // starts with. The range leaves out the first six characters of the id.
        tell($"merges for {recipe.TemplateId[6..]}, at a chance of {Sight.Find("percent")[0].Get<Label>().Text}");
        game.Tap("brew");
    }

    /// <summary>Through the groups of the building, until he sees the recipe.</summary>
    void Choose(CraftRecipeDto recipe)
    {
        bool IsIt(object thing) => thing is CraftItem shown && shown.ItemId == recipe.TemplateId;
        game.Tap($"tabs/{NameOf(recipe.HouseType)}");
        // With three groups and the recipe in the second, he taps #1, sees no tile, taps #2 and
        // stops. If no group shows it, he ends after #3, as 3 >= 4 is false, and the last tap
        // looks for a tile that is not there.
        int group = 1;
        while (Sight.FindOn(IsIt, "RecipeTile") is [] && Sight.Find("RecipeGroup").Length >= group)
        {
            game.Tap($"RecipeGroup #{group}");
            group++;
        }
        game.TapOn(IsIt, "RecipeTile", list: "recipes");
    }

    /// <summary>
    /// Tells a good merge from a failed one only by the count of the result, so that must be taken
    /// before the tap: from 2 to 3 is a success, still 2 a loss. The popup is given ten rounds at
    /// most, each a tap or a wait of 1.5 seconds, so it cannot hold him for ever.
    /// </summary>
    void Collect(CraftSlot slot)
    {
        string finer = slot.craftItem.MainItemResult.ItemId;
        long before = Inventory.GetTotalItemCount(finer);
        game.Wait(Moment * 2); // The server gives it away a moment before its time is up.
        game.TapOn(thing => thing is CraftSlot one && one.CraftUid == slot.CraftUid, "TakeCraftButton").Wait(Moment);
        if (!slot.IsMergeRecipe)
            return;
        tell(
            Inventory.GetTotalItemCount(finer) > before
                ? "has merged two pieces into a finer one"
                : "has lost a piece in a merge that failed"
        );
        // Only the first merge and those of precious pieces make a show of it.
        for (int i = 0; i < 10 && Sight.Node == "MergeItemPopupNode"; i++)
            if (Sight.Find("take") is [_, ..])
                game.Tap("take");
            else
                game.Wait(Moment);
    }

    // ---- trade ----

    void Agree(string request)
    {
        string thanks = "request.thanks".Translate();
        game.OpenTrade(request);
        // The offer shows one of two buttons; the one with the translated thanks goes first if it
        // is in sight. A popup may then ask once more.
        game.Tap(Sight.Find(thanks) is [_, ..] ? thanks : "Deal!");
        if (Sight.Node == "RequestConfirmPopupNode")
            game.Tap("request.give".Translate());
    }

    void Sell(ItemBase item)
    {
        // Finds the tab and inner tab that hold the item, passing over the aggregate categories.
        // First throws if no other category has it.
        var (tab, inner) = Inventory
            .MainCategories.SelectMany(tab => tab.SubCategories.Select(inner => (tab, inner)))
            .First(place => !place.inner.IsAggregateCategory && place.inner.Items.Contains(item));
        game.Tap("Storage").TapOn(thing => thing == tab, "StorageTab").TapOn(thing => thing == inner, "StorageSubTab");
        game.TapOn(thing => thing == item, "StoredGear", list: "shelf").Tap("Sell").Tap("confirm");
    }

    // ---- heroes ----

    void Invite(string hero) =>
        game.Tap("Heroes").TapOn(thing => thing is PlayerUnit one && one.Id == hero, "invite").Wait(Moment);

    /// <summary>
    /// Heroes are tapped by their shown name, so the id is first turned into the unit's NameLocale.
    /// </summary>
    Driver OpenHero(string hero) =>
        game.Tap("Heroes").Tap(game.Get<UnitStorage>().GetBattleUnit(hero).NameLocale).Wait(Moment);

    void Dress(string hero, ItemArtifact piece)
    {
        // The slot is tapped first, and the piece is then picked from the shelf that follows; the
        // slot comes from the piece's own config.
        OpenHero(hero)
            .TapOn(thing => thing is ArtifactSlotData place && place.Slot == piece.Config.Slot, "GearSlot")
            .Wait(Moment);
        game.TapOn(thing => thing == piece, "ShelfGear", list: "shelf").Tap("Equip");
    }
}

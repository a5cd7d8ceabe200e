namespace Korvo.LocalServer;

/// <summary>The parts of the state that the client gets one by one.</summary>
static class StateViews
{
    [View(RemoteEventName.player)]
    public static SimpleBytesModel Player(Turn turn) => SimpleBytesModel.Pack(turn.Account.Describe());

    [View(RemoteEventName.player_limit)]
    static PlayerLimitClientView Limits(Turn turn) => turn.Account.Limits;

    [View(RemoteEventName.item_price_multipliers)]
    static Dictionary<string, int> Prices(Turn turn) => [];

    [View(RemoteEventName.item_skins)]
    static SkinListCallbackModel Skins(Turn turn) => turn.Account.Skins;

    [View(RemoteEventName.player_state_workers)]
    static List<AccountWorkerModel> Workers(Turn turn) => turn.Account.Workers;

    /// <summary>A building's own number already holds what its master adds. Workers cannot be put to work yet.</summary>
    [View(RemoteEventName.player_state_buildings_effectiveness)]
    static Dictionary<string, int> Efficiency(Turn turn) =>
        (from house in turn.Account.Houses
         let type = turn.Content.Config.GetHouseConfig(house.ID)?.Type
         where type != null
         select (type, house.CraftEffective)).ToDictionary();

    [View(RemoteEventName.player_state_craft_slots)]
    static List<CraftDto> Crafts(Turn turn) => turn.Account.Crafts;

    [View(RemoteEventName.craft_recipe_list)]
    static PlayerCraftRecipeViewContainer Recipes(Turn turn) => new() { CraftRecipeIds = [.. turn.Account.Recipes.Select(r => r.Id)] };

    [View(RemoteEventName.craft_statistic_list)]
    static PlayerCraftRecipeStatisticViewContainer RecipeUse(Turn turn) => new() { CraftRecipeStatistic = turn.Account.RecipeUse };

    [View(RemoteEventName.craft_offer_list)]
    static CraftOffersContainer Offers(Turn turn) => new() { CraftOffers = [] };

    /// <summary>The client sets a timer for the next day, so that has to lie ahead even without quests.</summary>
    [View(RemoteEventName.quest_list)]
    static QuestListDto Quests(Turn turn) => new()
    {
        DailyUpdateTime = new DateTimeOffset(turn.Now.UtcDateTime.Date.AddDays(1)).ToUnixTimeSeconds(),
        ResetPrice = [], Quests = [], PromotionQuests = [],
    };
}

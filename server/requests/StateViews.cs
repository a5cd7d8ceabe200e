namespace Korvo.LocalServer;

/// <summary>The parts of the state that the client gets one by one.</summary>
static class StateViews
{
    [View(RemoteEventName.player)]
    public static SimpleBytesModel Player(Turn turn) => SimpleBytesModel.Pack(turn.Account.Describe());

    [View(RemoteEventName.player_limit)]
    static PlayerLimitClientView Limits(Turn turn) => turn.Account.Limits;

    [View(RemoteEventName.item_skins)]
    static SkinListCallbackModel Skins(Turn turn) => turn.Account.Skins;

    [View(RemoteEventName.player_state_workers)]
    static List<AccountWorkerModel> Workers(Turn turn) => turn.Account.Workers;

    [View(RemoteEventName.player_state_craft_slots)]
    static List<CraftDto> Crafts(Turn turn) => turn.Account.Crafts;

    [View(RemoteEventName.craft_recipe_list)]
    static PlayerCraftRecipeViewContainer Recipes(Turn turn) => new() { CraftRecipeIds = [.. turn.Account.Recipes.Select(r => r.Id)] };
}

namespace Korvo.Workshop;

sealed class LadderWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        // As if an opponent's arena were loading, which it does too fast to look at.
        ["PvPLoadingNode"] = game => game.Send("show_pvp_screen_node").Send("BattleLoadStart"),
        ["RewardDescriptionPopupNode"] = game => game.Send("show_ladder_screen_node").Tap("Gold League"),
    };
}

namespace Korvo.Bench;

using static Korvo.Bench.Watched;

/// <summary>The settings, the profile and what the game asks of its own accord, drawn, in the late game.</summary>
static class AccountBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Start(pair);
        var windows = new[]
        {
            ("settings", "show_settingsScreen_node"),
            ("name", "show_change_name_node"),
            ("downloads", "ShowDownloadBundlesPopup"),
            ("guest warning", "ShowGuestWarningPopup"),
            ("rating", "ShowRateUsPopupView"),
            ("deleting an account", "ShowAccountRemovePopup"),
        };
        foreach (var (name, message) in windows)
            game.MeasureOpening(name, () => Send(game, message));
        game.MeasureOpening("profile", () => Press(game, "Old Bartholomew"));
        game.MeasureOpening("achievements", () => Press(game.Tap("Old Bartholomew"), "Achievements"));
    }
}

namespace Korvo.Bench;

using static Korvo.Bench.DrawnGame;

/// <summary>Measures the windows of the settings and of the profile, and popups that the game opens itself.</summary>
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
            game.MeasureOpening(name, () => PrepareMessage(game, message));

        const string PlayerName = "Old Bartholomew"; // A tap on it opens the profile.
        game.MeasureOpening("profile", () => PrepareTap(game, PlayerName));
        game.MeasureOpening("achievements", () => PrepareTap(game.Tap(PlayerName), "Achievements"));
    }
}

namespace Korvo.GrindBattles;

/// <summary>The names and icons of an expedition's levels. The first level has the index 0.</summary>
public static class DifficultyLocalizations
{
    static readonly string[] Names =
    [
        "mission_screen.difficulty1",
        "mission_screen.difficulty2",
        "mission_screen.difficulty3",
        "mission_screen.difficulty4",
        "mission_screen.difficulty5",
    ];
    static readonly string[] Icons =
    [
        "icon_grind_upgrade_dif_easy",
        "icon_grind_upgrade_dif_medium",
        "icon_grind_upgrade_dif_hard",
        "icon_grind_upgrade_dif_epic",
    ];

    public static string Get(int level) => Names.ElementAtOrDefault(level) ?? "Unknown difficulty";

    public static string GetIcon(int level) => Icons.ElementAtOrDefault(level) ?? "";
}

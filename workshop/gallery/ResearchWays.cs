/*
 * Reaches the technology popups through the school, and a letter straight from its shortcut.
 * Choose does the shared part and leaves the technology selected for the last tap.
 */
namespace Korvo.Workshop;

using Korvo.Const;

sealed class ResearchWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["TechnologyDetailsPopupNode"] = game => Choose(game, "ore").Tap("All levels"),
            ["TechnologyRunePopupNode"] = game => Choose(game, "icon_rune_ember_1").Tap("About the rune"),
            ["TechnologyRingPopupNode"] = game => Choose(game, "ring").Tap("About the ring"),
            ["MailDetailsPopupNode"] = game => game.Tap("new letter"),
        };

    /// <summary>
    /// Each wait follows a tap that changes the screen, so that the next target is there to be
    /// tapped.
    /// </summary>
    static Driver Choose(Driver game, string technology) =>
        game.Enter(HousesConst.SCHOOL_HOUSE).Tap("Research").Wait(1).Tap(technology).Wait(1);
}

/*
 * Opens the popups about technologies, and one for a letter. The technology entries share
 * SelectTechnology, which enters the school and selects one, so they only add the last tap.
 */
namespace Korvo.Workshop;

using Korvo.Const;

sealed class ResearchRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["TechnologyDetailsPopupNode"] = game => SelectTechnology(game, "ore").Tap("All levels"),
            ["TechnologyRunePopupNode"] = game => SelectTechnology(game, "icon_rune_ember_1").Tap("About the rune"),
            ["TechnologyRingPopupNode"] = game => SelectTechnology(game, "ring").Tap("About the ring"),
            ["MailDetailsPopupNode"] = game => game.Tap("new letter"),
        };

    /// <summary>
    /// The waits let the research tab and then the selection appear before the next tap looks for
    /// its target.
    /// </summary>
    static Driver SelectTechnology(Driver game, string technology) =>
        game.EnterBuilding(HousesConst.SCHOOL_HOUSE).Tap("Research").Wait(1).Tap(technology).Wait(1);
}

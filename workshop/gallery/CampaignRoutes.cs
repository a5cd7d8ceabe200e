/*
 * Leads the driver to the activities, map, grinding and dialog windows, and out of those that need
 * their own way to close. Gallery runs a route from the town, waits until the client is idle and
 * then requires the current node to equal the key, so each route has to end on its own window. The
 * dialog routes all play one sample dialog and differ in how it is shown and what is tapped
 * afterwards.
 */
namespace Korvo.Workshop;

using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.UI;

sealed class CampaignRoutes : IGalleryRoutes
{
    /// <summary>
    /// Gallery merges the routes of its subsystems into one dictionary, which throws on a duplicate
    /// key, so a node may have a route in one class only.
    /// </summary>
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["ActivitiesScreenNode"] = game =>
            {
                // An earlier route may have faked the player's league, so the client loads it again.
                game.GetService<LadderController>().UpdateAllLadderData(onUpdateComplete: null, "LadderUpdated");
                // Waiting first lets the league data arrive before the screen that shows it is
                // opened.
                game.WaitForIdle().SendUiMessage("show_activities_screen_node");
            },
            ["MapScreenNode"] = game => game.OpenMap(),
            ["GrindProgressPopupNode"] = game => game.OpenMap("grind_herb_1").Tap("steps"),
            ["GrindLootPopupNode"] = game =>
                game.FakeMissingMaterial("wood", 9000).SendUiMessage("ShowGrindLootPopupNode"),
            // The materials are restored once the window is open, because other windows show them too.
            ["ComplexGrindLootPopupNode"] = game =>
                game.PlanMissingMaterials("make_sword_1")
                    .SendUiMessage("ShowComplexGrindLootPopupNode")
                    .RunTurn(turn =>
                        turn.GrantBeyondLimits([
                            .. "wood ore plank ingot".Split(' ').Select(id => ItemType.COIN.Of(id, 1500)),
                        ])
                    ),
            ["DialogNode"] = game => OpenSampleDialog(game, isPopup: false),
            ["DialogPopupNode"] = game => OpenSampleDialog(game, isPopup: true).Tap("onward"),
            ["DialogHintPopupNode"] = game => game.OpenDialog(dialogs => dialogs.PlayDialogHint(GetSampleDialog(game))),
            ["DialogSkipPopupNode"] = game => OpenSampleDialog(game, isPopup: true).Tap("Skip"),
        };

    /// <summary>
    /// These are merged like the routes, so a node name must be unique among the exits too.
    /// </summary>
    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new()
        {
            ["ActivitiesScreenNode"] = game => game.Tap("CloseButtonObject"),
            ["DialogNode"] = EndDialog,
            ["DialogPopupNode"] = EndDialog,
            ["DialogHintPopupNode"] = EndDialog,
        };

    /// <summary>
    /// The flag alone decides whether the same dialog fills the screen or appears as a popup.
    /// </summary>
    static Driver OpenSampleDialog(Driver game, bool isPopup) =>
        game.OpenDialog(dialogs => dialogs.PlayDialog(GetSampleDialog(game), isPopup, waitCallback: null));

    /// <summary>
    /// The game content must keep a dialog with this id, or none of the four dialog routes can
    /// open.
    /// </summary>
    static DialogDTO GetSampleDialog(Driver game) => game.GetService<DynamicConfig>().DialogsMap["camp_1_11.start"];

    static void EndDialog(Driver game)
    {
        // Ending the dialog through its controller works for the screen, the popup and the hint
        // alike, whichever buttons they show.
        game.GetService<DialogController>().EndDialog();
        game.WaitForIdle();
    }
}

/*
 * Holds the steps to reach the activities, map, expedition and dialog windows, and separate steps
 * to leave some of them. An entry either sends the message that opens its window, after preparing
 * what the window shows, or taps its way there from the map or a dialog. The dialog entries share
 * the text from Speech, and EndTalk closes three of them.
 */
namespace Korvo.Workshop;

using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.UI;

sealed class CampaignWays : IGalleryWays
{
    /// <summary>
    /// The dictionary is built anew at each read, and its actions share nothing but the game they
    /// are run on.
    /// </summary>
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["ActivitiesScreenNode"] = game =>
            {
                // The client may still believe what it was made to see of a league.
                game.Get<LadderController>().UpdateAllLadderData(null, "LadderUpdated");
                // The rest between the league update and the message gives the new data time to
                // arrive before the screen opens.
                game.Rest().Send("show_activities_screen_node");
            },
            ["MapScreenNode"] = game => game.OpenMap(),
            ["GrindProgressPopupNode"] = game => game.OpenMap("grind_herb_1").Tap("steps"),
            ["GrindLootPopupNode"] = game => game.Lack("wood", 9000).Send("ShowGrindLootPopupNode"),
            // What is lacking comes back once the window is open: others show it too.
            ["ComplexGrindLootPopupNode"] = game =>
                game.PlanExpeditionsFor("make_sword_1")
                    .Send("ShowComplexGrindLootPopupNode")
                    .Act(turn =>
                        turn.GrantBeyondLimits([
                            .. "wood ore plank ingot".Split(' ').Select(id => ItemType.COIN.Of(id, 1500)),
                        ])
                    ),
            ["DialogNode"] = game => game.Talk(dialogs => dialogs.PlayDialog(Speech(game), false, null)),
            ["DialogPopupNode"] = game =>
                game.Talk(dialogs => dialogs.PlayDialog(Speech(game), true, null)).Tap("onward"),
            ["DialogHintPopupNode"] = game => game.Talk(dialogs => dialogs.PlayDialogHint(Speech(game))),
            ["DialogSkipPopupNode"] = game =>
                game.Talk(dialogs => dialogs.PlayDialog(Speech(game), true, null)).Tap("Skip"),
        };

    /// <summary>
    /// Keyed by the node to leave, with the same names as in Ways.
    /// </summary>
    public Dictionary<string, Action<Driver>> WaysOut =>
        new()
        {
            ["ActivitiesScreenNode"] = game => game.Tap("CloseButtonObject"),
            ["DialogNode"] = EndTalk,
            ["DialogPopupNode"] = EndTalk,
            ["DialogHintPopupNode"] = EndTalk,
        };

    /// <summary>
    /// Read from the loaded configuration at the moment of use, so the game must be running and its
    /// content must contain this dialog.
    /// </summary>
    static DialogDTO Speech(Driver game) => game.Get<DynamicConfig>().DialogsMap["camp_1_11.start"];

    /// <summary>
    /// Asks the controller to end the dialog instead of tapping through its lines, then rests so
    /// that the next step does not meet a window that is still closing.
    /// </summary>
    static void EndTalk(Driver game)
    {
        game.Get<DialogController>().EndDialog();
        game.Rest();
    }
}

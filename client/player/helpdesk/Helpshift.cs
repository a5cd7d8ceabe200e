/*
 * Connects the help desk to the player's state and to the UI's messages. Initialize installs the
 * help desk before subscribing, because both handlers call it. The player is signed in once his
 * data is initialised, and again each time the help is opened.
 */
namespace Korvo.Services;

using System.Globalization;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Signs the player in at the help desk, and opens it when a screen requests this.</summary>
public sealed class Helpshift(IHelpDesk help, Player player, UIMessenger uiMessenger) : IInitializable, IDisposable
{
    public void Initialize()
    {
        // Without support nothing is subscribed, so requests to open the help have no effect here.
        if (!help.IsSupported)
            return;
        help.Install(
            new() { ["customMetadata"] = new Dictionary<string, object> { ["sid"] = QuibrelLog.GetSessionID } }
        );
        player.IsInited.Subscribe(OnPlayerInited);
        uiMessenger.Subscribe(OPEN_HELPSHIFT_CONVERSATION, OpenConversation);
        VantorLog.Log(LogCategory.INIT, "Helpshift installed");
    }

    public void Dispose()
    {
        player.IsInited.Unsubscribe(OnPlayerInited);
        uiMessenger.Unsubscribe(OPEN_HELPSHIFT_CONVERSATION, OpenConversation);
    }

    void OnPlayerInited(bool isInited)
    {
        if (isInited)
            Login();
    }

    /// <summary>
    /// The invariant culture keeps the text of the id independent of the device's regional
    /// settings, so the same player signs in under the same id.
    /// </summary>
    void Login() => help.Login(player.ID.ToString(CultureInfo.InvariantCulture), player.AccountInfo.Name.Value);

    void OpenConversation(UIMessage message)
    {
        Login(); // Again, because the player's name may have changed.
        // Sends the metadata again, now with the player's ID, which Install does not include.
        help.ShowFaqs(
            new()
            {
                ["customMetadata"] = new Dictionary<string, object>
                {
                    ["sid"] = QuibrelLog.GetSessionID,
                    ["uid"] = player.ID,
                },
            }
        );
        VantorLog.PrecreatedLogs.SendHelpshiftOpen();
    }
}

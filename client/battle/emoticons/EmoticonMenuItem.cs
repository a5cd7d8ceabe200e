/*
 * Keeps the id of one emoticon and acts on it when its button is clicked. SetOutput stores the id
 * and connects the button; Send then reports the emoticon to the battle server, queues it for
 * local display under the player's own id, closes the menu and logs it.
 */
namespace Korvo.Battle.UI;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;

/// <summary>An emoticon in the menu. A tap sends it to the server and shows it to the player at once.</summary>
public sealed class EmoticonMenuItem : AbstractDataView
{
    [Authored("button")]
    Button _button;
    RemoteCommunication _remoteCommunication;
    EmoticonsStorage _emoticonsStorage;
    Player _player;
    string _id;

    [Inject]
    void Construct(RemoteCommunication remoteCommunication, EmoticonsStorage emoticonsStorage, Player player)
    {
        _remoteCommunication = remoteCommunication;
        _emoticonsStorage = emoticonsStorage;
        _player = player;
    }

    protected override void SetOutput(object value)
    {
        if (value is not string id)
            return;

        // Has to be read before _id is assigned. Later values only replace the id, which Send
        // reads at the click; subscribing again would send the emoticon twice per click.
        bool isFirstValue = _id == null;
        if (isFirstValue)
            _button.Clicked += Send;
        _id = id;
    }

    void Send()
    {
        _remoteCommunication.InvokeEvent(
            ServerType.battle,
            RemoteEventName.battle_emotion,
            new EmoticonModel { EmotionId = _id }
        );
        _emoticonsStorage.AddToShowLocally(new() { Id = _id, OwnerId = _player.ID });
        // Relies on the menu being exactly two levels above this item.
        Transform.Parent.Parent.Object.SetActive(false); // closes the menu
        VantorLog.PrecreatedLogs.SendEmoticon(_id);
    }
}

namespace Korvo.Social;

using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Decides when the player is asked whether he accepts a duel: in the chat and among his friends at once, otherwise when
/// nothing else is open over the town.
/// </summary>
public sealed class FriendsDuelInviteController(UIMessenger uiMessenger, MainScreenWaiter mainScreenWaiter)
    : IInitializable,
        IDisposable
{
    const string CHAT_NODE_NAME = "ChatScreenNode";
    const string FRIENDS_NODE_NAME = "FriendsScreenNode";
    const string DUEL_INVITE_NODE_NAME = "ShowDuelInvitePopupNode";
    const int WaitOrder = 30;

    string _lastOpenNode = "";
    bool _isDuelInviteShowed;

    public void Initialize()
    {
        uiMessenger.Subscribe(DUEL_INVITE_HIDED, PopupHidden);
        Channel.Add<EnterNodeMessage>(OnEnterNode);
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(DUEL_INVITE_HIDED, PopupHidden);
        Channel.Remove<EnterNodeMessage>(OnEnterNode);
    }

    /// <summary>One question at a time: the next challenge waits until the player is back in the town.</summary>
    public void DuelCreated(FriendsDuelController.DuelData duel)
    {
        if (duel == null)
            return;
        bool isFree = _lastOpenNode is CHAT_NODE_NAME or FRIENDS_NODE_NAME || mainScreenWaiter.IsMainScreenFree;
        if (isFree && !_isDuelInviteShowed)
            Show();
        else
            mainScreenWaiter.AddWaitElement(WaitOrder, duel.BattleId, _ => Show(), isNeedAutoRemove: false);
    }

    public void DuelClosed(FriendsDuelController.DuelData duel) => mainScreenWaiter.RemoveWaiter(duel.BattleId);

    void Show() => uiMessenger.Raise(SHOW_DUEL_INVITE);

    void PopupHidden(UIMessage message) => _isDuelInviteShowed = false;

    void OnEnterNode(EnterNodeMessage message)
    {
        if (!message.isStarted)
            _lastOpenNode = message.Node.Name;
        else if (message.Node.Name == DUEL_INVITE_NODE_NAME)
            _isDuelInviteShowed = true;
    }
}

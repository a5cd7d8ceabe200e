namespace Korvo.Social;

using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Decides when the player is asked whether he accepts a duel: in the chat at once, otherwise when nothing else is open
/// over the town.
/// </summary>
public sealed class FriendsDuelInviteController(
    UIMessenger uiMessenger,
    MainScreenWaiter mainScreenWaiter,
    FriendsStorage friends
) : IInitializable, IDisposable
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

    public void DuelCreated(FriendsDuelController.DuelData duel)
    {
        if (duel == null)
            return;
        if (_lastOpenNode == CHAT_NODE_NAME)
        {
            Show();
        }
        else if (
            _isDuelInviteShowed
            || _lastOpenNode == FRIENDS_NODE_NAME && friends.Friends.Exists(friend => friend.FriendId == duel.FriendId)
        )
        {
            // The friends' list shows the duel beside the friend. A member of the clan who is none does not stand
            // there.
            return;
        }
        else if (mainScreenWaiter.IsMainScreenFree)
        {
            Show();
        }
        else
        {
            mainScreenWaiter.AddWaitElement(WaitOrder, duel.BattleId, _ => Show(), isNeedAutoRemove: false);
        }
    }

    public void DuelClosed(FriendsDuelController.DuelData duel)
    {
        mainScreenWaiter.RemoveWaiter(duel.BattleId);
        if (_lastOpenNode == DUEL_INVITE_NODE_NAME)
            uiMessenger.Raise(GO_TO_HOME_SCREEN);
    }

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

namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Decides when a popup asks the player to accept a duel. This depends on the screen that is open.</summary>
/// <remarks>
/// <code>
/// chat            The popup opens at once.
/// friends         It opens at once, unless the list shows the challenger, with buttons to answer.
/// town            It opens at once, unless something else is open.
/// duel popup      Nothing happens.
/// other screens   The duel is pending: the popup opens in the town, when nothing else is open there.
/// </code>
/// If the player closes the popup without an answer, a pending duel asks him again after each visit to another screen,
/// until it expires.
/// </remarks>
public sealed class FriendsDuelInviteController(
    UIMessenger uiMessenger,
    MainScreenWaiter mainScreenWaiter,
    TabStorage tabs
) : IInitializable, IDisposable
{
    const string CHAT_NODE_NAME = "ChatScreenNode";
    const string FRIENDS_NODE_NAME = "FriendsScreenNode";
    const string TOWN_NODE_NAME = "TownScreenNode";
    const string DUEL_INVITE_NODE_NAME = "ShowDuelInvitePopupNode";
    const string WaiterId = "duel invitation";

    /// <summary>The battle ids of the pending duels.</summary>
    readonly HashSet<string> _pendingBattleIds = [];
    string _lastOpenNode = "";
    bool _isDuelInviteShowed;

    /// <summary>The duel in the popup that was opened last; null if it has ended. The popup sets this.</summary>
    public FriendsDuelController.DuelData ShownDuel { get; set; }

    public void Initialize()
    {
        uiMessenger.Subscribe(DUEL_INVITE_HIDED, OnPopupHidden);
        Channel.AddHandler<EnterNodeMessage>(OnEnterNode);
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(DUEL_INVITE_HIDED, OnPopupHidden);
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);
    }

    public void DuelCreated(FriendsDuelController.DuelData duel)
    {
        if (duel == null)
            return;
        if (_lastOpenNode == CHAT_NODE_NAME)
        {
            ShowPopup();
            return;
        }

        if (_isDuelInviteShowed || HasAnswerButtons(duel.FriendId))
            return;

        if (_lastOpenNode == FRIENDS_NODE_NAME || mainScreenWaiter.IsMainScreenFree)
            ShowPopup();
        else if (_pendingBattleIds.Add(duel.BattleId))
            SchedulePopup();
    }

    /// <summary>
    /// Schedules a single popup in the town for all pending duels, or cancels it if there are none. The popup shows the
    /// latest duel.
    /// </summary>
    void SchedulePopup()
    {
        mainScreenWaiter.RemoveWaiter(WaiterId);
        if (_pendingBattleIds.Count == 0)
            return;

        mainScreenWaiter.AddWaitElement(
            MainScreenOrder.DuelInvite,
            WaiterId,
            turn =>
            {
                ShowPopup();
                turn.Free();
            },
            isNeedAutoRemove: true
        );
    }

    /// <summary>
    /// Whether the friends screen currently shows the player, with buttons to answer. It shows friends if their tab is
    /// selected, and never other clan members.
    /// </summary>
    bool HasAnswerButtons(int friendId) =>
        _lastOpenNode == FRIENDS_NODE_NAME
        && tabs.FriendsData?.SelectedCategory is FriendCategory tab
        && tab.Players.Any(player => player is ActiveFriendEntity && player.FriendId == friendId);

    public void DuelClosed(FriendsDuelController.DuelData duel)
    {
        bool isPopupOpen = _lastOpenNode == DUEL_INVITE_NODE_NAME;
        _pendingBattleIds.Remove(duel.BattleId);
        if (duel == ShownDuel)
            ShownDuel = null;
        else if (isPopupOpen && ShownDuel != null)
            _pendingBattleIds.Add(ShownDuel.BattleId); // Its popup closes, too, and opens again in the town.

        SchedulePopup(); // Cancels the popup if no duel is pending.
        if (isPopupOpen)
            uiMessenger.Raise(GO_TO_HOME_SCREEN); // Closes the popup and, if there is one, the screen below it.
    }

    void ShowPopup() => uiMessenger.Raise(SHOW_DUEL_INVITE);

    void OnPopupHidden(UIMessage message) => _isDuelInviteShowed = false;

    void OnEnterNode(EnterNodeMessage message)
    {
        bool isFullyShown = !message.isStarted;
        if (isFullyShown)
            _lastOpenNode = message.Node.Name;
        else if (message.Node.Name == DUEL_INVITE_NODE_NAME)
            _isDuelInviteShowed = true;
        else if (message.IsScreenNode && message.Node.Name != TOWN_NODE_NAME)
            SchedulePopup(); // For the return to the town, if the player has closed the popup without an answer.
    }
}

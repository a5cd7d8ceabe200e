namespace Korvo.Social;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>
/// The proposed duels with friends or clan members that are still unanswered. When a duel is accepted, the server
/// starts its battle.
/// </summary>
public sealed class FriendsDuelController(
    RemoteCommunication remoteCommunication,
    TimerController timers,
    FriendsStorage friends,
    FriendsDuelInviteController invitations,
    PvPMatchmakingModel matchmaking,
    GameMessenger gameMessenger,
    ClansStorage clans
) : IInitializable, IDisposable
{
    /// <summary>A proposed duel.</summary>
    public sealed class DuelData
    {
        public string BattleId;

        /// <summary>When the proposal expires, in Unix seconds of the server's clock.</summary>
        public long EndOfWaiting;
        public int FriendId;

        /// <summary>Whether the player has proposed the duel.</summary>
        public bool IsMyInitiate;

        /// <summary>The seconds until the proposal expires.</summary>
        public int RemainingDuration => TimeTools.GetSecondsUntil(EndOfWaiting);
    }

    readonly List<DuelData> _duels = [];

    public IReadOnlyList<DuelData> OpenDuels => _duels;
    public bool IsCanSendDuelInvite => _duels.Count == 0;

    public void Initialize()
    {
        gameMessenger.Subscribe<LoginSignal>(OnLogin);
        gameMessenger.Subscribe<BattleLoadStartSignal>(OnBattleLoading);
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<LoginSignal>(OnLogin);
        gameMessenger.Unsubscribe<BattleLoadStartSignal>(OnBattleLoading);
    }

    /// <summary>Returns the latest proposal, or null.</summary>
    public DuelData GetLastDuelData() => _duels.LastOrDefault();

    /// <summary>Returns the latest proposal by another player, or null.</summary>
    public DuelData GetLastInvitation() => _duels.FindLast(duel => !duel.IsMyInitiate);

    /// <summary>
    /// Finds the opponent among the player's friends and clan members. Returns null if the opponent is no longer one of
    /// them.
    /// </summary>
    public DuelOpponent FindOpponent(int id)
    {
        var friend = friends.Friends.Find(friend => friend.FriendId == id);
        if (friend != null)
            return new(friend.Name, friend.Avatar, friend.Border);

        var member = clans.PlayerClan?.Members.Find(member => member.ID == id);
        return member == null ? null : new(member.Name, member.Avatar, member.Frame);
    }

    // ---- the player's actions ----

    public void RequestDuel(int playerId) =>
        Send(RemoteEventName.try_create_duel_battle, new() { FriendId = playerId }, actionName: "create");

    /// <summary>Accepts a duel. The duel stays in the list until its battle loads.</summary>
    public void AcceptDuel(int friendId)
    {
        var duel = FindDuel(friendId);
        if (duel == null)
            return;

        var request = new DuelClientRequestModel { FriendId = duel.FriendId, BattleId = duel.BattleId };
        Send(RemoteEventName.join_battle_duel, request, actionName: "accept");
    }

    /// <summary>
    /// Declines or withdraws a duel. Removes it without waiting for the reply, because the server never refuses this.
    /// </summary>
    public void CancelDuel(int friendId)
    {
        var duel = FindDuel(friendId);
        if (duel == null)
            return;

        Send(RemoteEventName.try_cancel_battle_duel, new() { BattleId = duel.BattleId }, actionName: "cancel");
        CompleteDuel(duel.BattleId);
    }

    public void CancelAllDuels()
    {
        // Without a battle id, the server cancels all duels of the player.
        Send(RemoteEventName.try_cancel_battle_duel, new(), actionName: "cancel");
        for (int i = _duels.Count - 1; i >= 0; i--)
            CompleteDuel(_duels[i].BattleId);
    }

    /// <summary>Returns null and logs an error if there is no duel with this player.</summary>
    DuelData FindDuel(int friendId)
    {
        var duel = _duels.Find(waiting => waiting.FriendId == friendId);
        if (duel == null)
            VantorLog.LogError(LogCategory.SOCIAL, $"Duel from {friendId} not found");
        return duel;
    }

    void Send(RemoteEventName name, DuelClientRequestModel request, string actionName) =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply => Error.ShowRefusal(reply, LogCategory.UI, logPrefix: $"Friends duel {actionName} error: ")
        );

    // ---- updates from the server ----

    /// <summary>Called when the server has accepted or refused the player's own proposal.</summary>
    public void DuelCreated(string error, int friendId, string battleId, long endOfWaiting)
    {
        if (error == ServerError.OK)
            CreateDuel(battleId, endOfWaiting, friendId, isMyInitiate: true);
        else
            Error.ShowError(error); // The game's own server reports refusals only in its reply to the request.
    }

    public void DuelInvite(string battleId, long endOfWaiting, int initiator) =>
        invitations.DuelCreated(CreateDuel(battleId, endOfWaiting, initiator, isMyInitiate: false));

    /// <summary>
    /// Adds a duel. If it is already in the list, both players have challenged each other, and the server starts the
    /// battle at once.
    /// </summary>
    public DuelData CreateDuel(string battleId, long endOfWaiting, int friendId, bool isMyInitiate)
    {
        var duel = _duels.Find(waiting => waiting.BattleId == battleId);
        bool isNew = duel == null;
        duel ??= new() { BattleId = battleId };
        duel.EndOfWaiting = endOfWaiting;
        duel.FriendId = friendId;
        duel.IsMyInitiate = isMyInitiate;

        if (isNew)
        {
            _duels.Add(duel);
            gameMessenger.RaiseEvent(new DuelCreated(duel));
            timers.AddTimer(battleId, duel.RemainingDuration, _ => CompleteDuel(battleId), payload: duel);
        }

        ShowNameInArena(friendId);
        return duel;
    }

    /// <summary>
    /// Sets the name of the opponent in the arena. During the search for a rated battle, the arena keeps the name of
    /// the rated opponent.
    /// </summary>
    void ShowNameInArena(int friendId)
    {
        var opponent = FindOpponent(friendId);
        if (opponent != null && matchmaking.CurrentState.Value == MatchmakingState.NONE)
            matchmaking.SetEnemyName(opponent.Name);
    }

    /// <summary>Removes a duel that has ended without a battle, or whose battle starts.</summary>
    public void CompleteDuel(string battleId)
    {
        var duel = _duels.Find(waiting => waiting.BattleId == battleId);
        if (duel == null)
            return;

        invitations.DuelClosed(duel); // Does not open a popup before the duel is removed.
        _duels.Remove(duel);
        if (timers.TimerExists(battleId))
            timers.StopTimer(battleId);
        gameMessenger.RaiseEvent(new DuelEnded(duel));
    }

    // Even if the list is empty, because the server may still have duels from before.
    void OnLogin(LoginSignal signal) => CancelAllDuels();

    void OnBattleLoading(BattleLoadStartSignal signal)
    {
        // If this is the battle of a duel, the server has already removed that duel. Only the others are cancelled.
        if (_duels.Count > 0)
            CancelAllDuels();

        // After the battle, the friends screen is created again, with an empty search field.
        friends.ResetSearch();
    }
}

/// <summary>The opponent in a duel, with the keys for the portrait and its frame.</summary>
public sealed record DuelOpponent(string Name, string Avatar, string Border);

namespace Korvo.LocalServer;

/// <summary>
/// The running battles, by their players. They are kept in memory only. All methods except <see cref="RunDueSteps"/>
/// must be called inside the server's lock.
/// </summary>
sealed class Battles(GameServer server, Lock serverLock)
{
    readonly Dictionary<int, RunningBattle> _byPlayer = [];

    /// <summary>Never changed, only replaced, so that <see cref="RunDueSteps"/> can read it without the lock.</summary>
    volatile RunningBattle[] _running = [];

    /// <summary>The last battle that the player has started or joined, until it is completed.</summary>
    public RunningBattle? FindCurrentBattle(int playerId) => _byPlayer.GetValueOrDefault(playerId);

    /// <summary>
    /// The player's battle for a mission, until it is completed. He may have left it for another one, which is then his
    /// current battle.
    /// </summary>
    public RunningBattle? FindUnfinishedBattle(int playerId, string missionId) =>
        Array.Find(
            _running,
            running =>
                running.Plan.MissionId == missionId && running.Plan.Parties.Exists(party => party.Player == playerId)
        );

    /// <summary>Whether the player has taken a spell into any battle that is not completed yet.</summary>
    public bool IsSpellInUse(int playerId, string spellId) =>
        Array.Exists(
            _running,
            running =>
                running.Plan.Parties.Exists(party =>
                    party.Player == playerId && party.Spells.Exists(taken => taken.Id == spellId)
                )
        );

    /// <summary>Starts a battle. Players who are still in another one give it up, and do not see its end.</summary>
    public void Add(RunningBattle running)
    {
        foreach (var party in running.Plan.Parties)
        {
            StopWatching(party.Player);
            FindCurrentBattle(party.Player)?.Execute(party.Player, (battle, side) => battle.GiveUp(side));
            _byPlayer[party.Player] = running;
        }
        _running = [.. _running, running];
    }

    /// <summary>
    /// Stops the snapshots after one of the player's sockets has closed. His client will enter the battle again, and
    /// must not miss any snapshots until then.
    /// </summary>
    public void StopWatching(int playerId) =>
        FindCurrentBattle(playerId)
            ?.Execute(
                playerId,
                (_, side) =>
                {
                    side.IsWatching = false;
                    side.HasEntered = false;
                }
            );

    /// <summary>Advances all battles. Only sending messages and completing a battle need the server's lock.</summary>
    public void RunDueSteps()
    {
        foreach (var running in _running)
        {
            try
            {
                var messages = new List<(int Player, string Message)>();
                bool hasEnded = running.RunDueSteps(server.Now, messages);
                if (messages.Count == 0 && !hasEnded)
                    continue;

                lock (serverLock)
                {
                    foreach (var (player, message) in messages)
                        FindSession(player, running)?.Send(message);
                    if (hasEnded)
                        CompleteBattle(running);
                }
            }
            catch (Exception e)
            {
                lock (serverLock)
                    AbortBattle(running, e);
            }
        }
    }

    void CompleteBattle(RunningBattle running)
    {
        server.RunRealmTurn(
            realm =>
            {
                foreach (var party in running.Plan.Parties)
                    running.Execute(
                        party.Player,
                        (battle, side) =>
                            realm
                                .ForPlayer(party.Player)
                                .EndBattle(battle, side, sendResult: FindCurrentBattle(party.Player) == running)
                    );
            },
            analyticsContext: "battle"
        );
        Remove(running);
    }

    /// <summary>
    /// Ends a battle after an error. Closing the sockets makes the clients reconnect, and at the next sign-in, the
    /// players get the price of the battle back.
    /// </summary>
    void AbortBattle(RunningBattle running, Exception fault)
    {
        server.ServerLog.Error($"A battle failed: {fault}");
        foreach (var party in running.Plan.Parties)
            FindSession(party.Player, running)?.Close();
        Remove(running);
    }

    Session? FindSession(int playerId, RunningBattle running) =>
        FindCurrentBattle(playerId) == running ? server.Sessions.FindForEvent(playerId, RemoteEventName.battle) : null;

    /// <summary>Removes a battle that is completed or cannot continue.</summary>
    public void Remove(RunningBattle running)
    {
        // A player may already be in his next battle.
        foreach (var party in running.Plan.Parties.Where(party => FindCurrentBattle(party.Player) == running))
            _byPlayer.Remove(party.Player);
        _running = Array.FindAll(_running, other => other != running);
    }
}

namespace Korvo.LocalServer;

/// <summary>
/// The battles that run, and who is in which. They live in memory only; all but <see cref="Step"/> is called inside the
/// server's lock.
/// </summary>
sealed class Battles(GameServer server, Lock gate)
{
    readonly Dictionary<int, RunningBattle> _byPlayer = [];

    /// <summary>This array is replaced and never changed, so that it can be gone through without the lock.</summary>
    volatile RunningBattle[] _running = [];

    public RunningBattle? Of(int player) => _byPlayer.GetValueOrDefault(player);

    /// <summary>A player's battle for a mission, also if he has left it and it is still to be settled.</summary>
    public RunningBattle? Of(int player, string mission) =>
        Array.Find(
            _running,
            running => running.Plan.MissionId == mission && running.Plan.Parties.Exists(party => party.Player == player)
        );

    /// <summary>Whether a player has a spell with him in any battle that is still to be settled.</summary>
    public bool IsTaken(int player, string spell) =>
        Array.Exists(
            _running,
            running =>
                running.Plan.Parties.Exists(party =>
                    party.Player == player && party.Spells.Exists(taken => taken.Id == spell)
                )
        );

    /// <summary>Begins a battle. Who is still in another one gives that up, and hears no more of it.</summary>
    public void Add(RunningBattle running)
    {
        foreach (var party in running.Plan.Parties)
        {
            LookAway(party.Player);
            Of(party.Player)?.With(party.Player, (battle, side) => battle.GiveUp(side));
            _byPlayer[party.Player] = running;
        }
        _running = [.. _running, running];
    }

    /// <summary>
    /// Stops sending after one of the player's sockets has gone: his client will begin anew, and should miss nothing
    /// meanwhile.
    /// </summary>
    public void LookAway(int player) =>
        Of(player)
            ?.With(
                player,
                (_, side) =>
                {
                    side.IsWatching = false;
                    side.HasEntered = false;
                }
            );

    /// <summary>Simulates and writes outside the server's lock, which it takes only to send and to settle.</summary>
    public void Step()
    {
        foreach (var running in _running)
            try
            {
                var mail = new List<(int Player, string Frame)>();
                bool hasEnded = running.Advance(server.Now, mail);
                if (mail.Count == 0 && !hasEnded)
                    continue;
                lock (gate)
                {
                    foreach (var (player, frame) in mail)
                        SocketOf(player, running)?.Send(frame);
                    if (hasEnded)
                        Settle(running);
                }
            }
            catch (Exception e)
            {
                lock (gate)
                    Abort(running, e);
            }
    }

    void Settle(RunningBattle running)
    {
        server.RunTurn(
            0,
            realm =>
            {
                foreach (var party in running.Plan.Parties)
                    running.With(
                        party.Player,
                        (battle, side) =>
                            realm.ForPlayer(party.Player).EndBattle(battle, side, isTold: Of(party.Player) == running)
                    );
            },
            "battle"
        );
        Drop(running);
    }

    /// <summary>
    /// Ends a battle in which the server has failed. Without their sockets the clients begin anew, and their players
    /// get the price back.
    /// </summary>
    void Abort(RunningBattle running, Exception fault)
    {
        server.ServerLog.Error($"A battle failed: {fault}");
        foreach (var party in running.Plan.Parties)
            SocketOf(party.Player, running)?.Close();
        Drop(running);
    }

    Session? SocketOf(int player, RunningBattle running) =>
        Of(player) == running ? server.Sessions.FindForEvent(player, RemoteEventName.battle) : null;

    /// <summary>Forgets a battle, whatever has become of it.</summary>
    public void Drop(RunningBattle running)
    {
        foreach (var party in running.Plan.Parties.Where(party => Of(party.Player) == running))
            _byPlayer.Remove(party.Player);
        _running = Array.FindAll(_running, other => other != running);
    }
}

namespace Korvo.LocalServer;

/// <summary>
/// Runs a battle in real time. Its own lock may be taken inside the server's lock, but never the other way round.
/// </summary>
sealed class RunningBattle(Battle battle, DateTimeOffset startTime)
{
    static readonly TimeSpan StepDuration = TimeSpan.FromSeconds(1) / Fight.StepsPerSecond;

    /// <summary>The longest delay of the server that a battle makes up for. Any time beyond it is skipped.</summary>
    static readonly TimeSpan MaxCatchUp = TimeSpan.FromSeconds(15);

    /// <summary>A battle that no player watches is paused. If nobody returns within this time, it is lost.</summary>
    static readonly TimeSpan AbandonTimeout = TimeSpan.FromMinutes(10);

    /// <summary>How long a decided battle waits for its player to return after a restart of the server.</summary>
    static readonly TimeSpan ReturnTimeout = TimeSpan.FromSeconds(20);

    readonly Lock _gate = new();
    readonly DateTimeOffset _returnDeadline =
        battle.Winner == BattleTeamEnum.NONE ? startTime : startTime + ReturnTimeout;
    DateTimeOffset _nextStep = startTime;
    DateTimeOffset _lastWatched = startTime;

    public BattlePlan Plan => battle.Plan;

    /// <summary>Runs an action on the battle between two steps.</summary>
    public T Execute<T>(int playerId, Func<Battle, Side, T> action)
    {
        lock (_gate)
            return action(battle, battle.Sides.First(side => side.Party.Player == playerId));
    }

    public void Execute(int playerId, Action<Battle, Side> action) =>
        Execute(
            playerId,
            (battle, side) =>
            {
                action(battle, side);
                return 0;
            }
        );

    /// <summary>Simulates all steps that are due.</summary>
    /// <param name="messages">Receives the messages to send, in order.</param>
    /// <returns>Whether the battle has ended with these steps.</returns>
    public bool RunDueSteps(DateTimeOffset now, List<(int Player, string Message)> messages)
    {
        lock (_gate)
        {
            if (battle.Status == BattleStatus.End)
                return false;

            bool isWatched = battle.Sides.Exists(side => side.IsWatching);
            bool isAbandoned = !isWatched && now - _lastWatched > AbandonTimeout;
            if (isWatched)
                _lastWatched = now;

            // A decided battle is completed without a player. Only after a restart of the server, it waits for him a
            // while.
            bool isDecided = battle.Winner != BattleTeamEnum.NONE;
            bool waitsForPlayer = !isWatched && (!isDecided || now < _returnDeadline);
            if (isAbandoned)
                battle.GiveUp(battle.Sides[0]); // The side of the player who has started the battle.
            else if (waitsForPlayer)
            {
                _nextStep = now + StepDuration;
                return false;
            }

            if (now - _nextStep > MaxCatchUp)
                _nextStep = now - MaxCatchUp;
            while (_nextStep <= now && battle.Status != BattleStatus.End)
            {
                if (battle.IsWaitingForTester)
                {
                    _nextStep = now;
                    break;
                }
                RunStep(messages);
                // Only fights can be faster. The speed is 0 if a tester has paused the fight and requests single steps.
                int speed = battle.Status == BattleStatus.Update ? Math.Max(battle.Speed, 1) : 1;
                _nextStep += StepDuration / speed;
            }
            return battle.Status == BattleStatus.End;
        }
    }

    void RunStep(List<(int Player, string Message)> messages)
    {
        int roundBefore = battle.Round;
        battle.Step();
        foreach (var side in battle.Sides.Where(side => side.IsWatching))
        {
            var view = new BattleView(battle, side);
            if (battle.Round != roundBefore) // The client gets the same description as when it enters the battle.
                Send(RemoteEventName.battle_new_round, view.CreateInvite());
            if (battle.Status == BattleStatus.End)
                Send(RemoteEventName.battle_activity_log, view.CreateLog());
            Send(RemoteEventName.battle, view.CreateSnapshot());
            if (battle.Status == BattleStatus.End)
                Send(RemoteEventName.battle_finish, new() { Error = ServerError.OK });
            else if (battle.Status != BattleStatus.UpdateStart) // The start of a fight needs no private state.
                Send(RemoteEventName.battle_private, view.CreatePrivateState());

            void Send(RemoteEventName name, RemoteModel record) =>
                messages.Add((side.Party.Player, MessageEncoder.Encode(name, record)));
        }
    }
}

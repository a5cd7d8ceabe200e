namespace Korvo.LocalServer;

/// <summary>How a battle of any kind begins and ends for a player, and how he comes back into it.</summary>
public static class BattleTurns
{
    /// <summary>Invites all parties. The battle exists once the turn has been kept.</summary>
    /// <param name="price">What this player has paid, and gets back if the server ends before the battle does.</param>
    /// <param name="isDebug">He would like a debug battle. Only testers get one.</param>
    public static void BeginBattle(
        this Turn turn,
        BattlePlan plan,
        List<ShortItemDto>? price = null,
        bool isDebug = false,
        bool isStepByStep = false
    )
    {
        isDebug &= turn.Server.Realm.IsForTests;
        var battle = new Battle(plan, turn.Content.Rules.Battle)
        {
            IsDebug = isDebug,
            IsStepByStep = isDebug && isStepByStep,
        };
        var battles = turn.Server.Battles;
        var running = new RunningBattle(battle, turn.Now);
        foreach (var party in plan.Parties)
        {
            turn.Require(party.Heroes.Count > 0, "error_battle_no_heroes");
            turn.ForPlayer(party.Player).RequireFreeToLeave();
            if (plan.Type != BattleType.RATING_PVP)
                turn.ForPlayer(party.Player).StopSearching();
            turn.ForPlayer(party.Player).Invite(plan);
            turn.ForPlayer(party.Player).Announce(new BattleBegun(plan.Type, plan.MissionId));
        }
        turn.Account.Stake.BattleId = plan.Id;
        turn.Account.Stake.Price = Json.Copy(price ?? []);
        turn.Transaction.RunAfterCommit(() => battles.Add(running));
    }

    /// <summary>Refuses another battle to a player who has to stay in the one that he is in.</summary>
    internal static void RequireFreeToLeave(this Turn turn)
    {
        if (turn.Server.Battles.Of(turn.Account.Id)?.With(turn.Account.Id, WhyStay) is { } reason)
            throw new Refusal(reason);
    }

    /// <summary>Why a player cannot leave a battle for another one; null if he can.</summary>
    static string? WhyStay(Battle battle, Side side)
    {
        // Nobody leaves a rival standing there, unless he gives up.
        if (battle.IsBetweenPlayers && battle.Winner == BattleTeamEnum.NONE)
            return "error_battle_rival";
        // A victory that is about to be settled may change what can be fought.
        return battle.Winner == side.Team ? "error_battle_phase" : null;
    }

    /// <summary>What has ended before a battle that was left, and takes it with it; null if that can go on.</summary>
    static string? WhyOver(this Turn turn, BattlePlan plan) =>
        plan.Type switch
        {
            BattleType.LABYRINTH when !turn.IsLabyrinthOpenFor(plan) => "error_labyrinth_battle_over",
            BattleType.CLAN_BOSS when !turn.IsBossThereFor(plan.Id) => "error_clan_boss_left",
            _ => null,
        };

    /// <summary>Follows the sign-in: invites the player anew to a battle that still runs.</summary>
    internal static GameScene ComeBack(this Turn turn)
    {
        turn.TellUnseenVictory();
        turn.ShowUnseenChests();
        turn.TakeUpBattle();
        if (turn.Server.Battles.Of(turn.Player) is { } left && turn.WhyOver(left.Plan) is { } reason)
        {
            turn.Server.Battles.Drop(left);
            turn.Push(RemoteEventName.battle_invite, new ServerInviteCallbackModel { Error = reason });
        }
        if (turn.Server.Battles.Of(turn.Player) is { } running)
        {
            turn.Invite(running.Plan);
            return GameScene.BATTLE;
        }
        if (turn.Account.Stake.BattleId is { } lost)
        {
            turn.GrantBeyondLimits(turn.Account.Stake.Release());
            turn.Announce(new BattleLost(lost));
        }
        return GameScene.TOWN;
    }

    /// <param name="isTold">False for one who has gone on to another battle.</param>
    internal static void EndBattle(this Turn turn, Battle battle, Side side, bool isTold)
    {
        if (turn.Account.Stake.BattleId == battle.Plan.Id)
            turn.Account.Stake.Release();
        turn.UseUp(side.Cast);
        turn.Keep(battle, side);
        var ended = OutcomeOf(battle, side);
        turn.Announce(ended);
        if (isTold)
            turn.Push(RemoteEventName.battle_result, ended.Result);
        if (ended.IsWon)
            turn.RememberVictory(ended.Result, isWatched: side.IsWatching);
    }

    internal static BattleEnded OutcomeOf(Battle battle, Side side)
    {
        var plan = battle.Plan;
        var isWon = battle.IsWonBy(side);
        return new(
            ResultOf(plan.Id, plan.Type, plan.MissionId, isWon),
            isWon,
            [.. side.Heroes.Where(hero => hero.HasFought).Select(hero => hero.Id)]
        )
        {
            Health = side.Heroes.ToDictionary(hero => hero.Id, hero => hero.Health),
            Wounds = battle.Wounds,
        };
    }

    internal static BattleResultModel ResultOf(string id, BattleType type, string? mission, bool isWon) =>
        new()
        {
            Error = ServerError.OK,
            BattleId = id,
            BattleType = type,
            MissionId = mission,
            Status = isWon ? "Win" : "Lose",
            Reward = [],
            UnitExps = [],
            UnitHeal = [],
        };

    internal static void Invite(this Turn turn, BattlePlan plan) =>
        turn.Push(
            RemoteEventName.battle_invite,
            new ServerInviteCallbackModel
            {
                Error = ServerError.OK,
                NodeUrl = $"ws://{turn.Server.Address}",
                BattleId = plan.Id,
                PlayerId = $"{turn.Player}",
                InviteKey = turn.IssueBattleKey(),
                BattleType = plan.Type,
            }
        );
}

public sealed record BattleBegun(BattleType Type, string? MissionId) : DomainEvent;

/// <summary>A battle has ended with the server, and the player has its price again.</summary>
public sealed record BattleLost(string BattleId) : DomainEvent;

/// <summary>
/// A battle is over. The rules of its type hear of it, give what it brings, and put that into the result before it is
/// sent.
/// </summary>
/// <param name="Heroes">The ids of those who have fought.</param>
public sealed record BattleEnded(BattleResultModel Result, bool IsWon, List<string> Heroes) : DomainEvent
{
    /// <summary>What each hero of the player has left; empty if the battle was only rolled.</summary>
    public Dictionary<string, int> Health { get; init; } = [];

    /// <summary>How often a clan's boss was wounded.</summary>
    public int Wounds { get; init; }

    /// <summary>What it has brought was given already, and only has to be counted.</summary>
    public bool IsSettled { get; init; }
}

/// <summary>What was paid for a battle that has not ended.</summary>
sealed class Stake
{
    public string? BattleId;
    public List<ShortItemDto> Price = [];

    /// <summary>The battle as its player has left it; null while he is there.</summary>
    public Recording? Left;

    public List<ShortItemDto> Release()
    {
        var price = Price;
        Left = null;
        BattleId = null;
        Price = [];
        return price;
    }
}

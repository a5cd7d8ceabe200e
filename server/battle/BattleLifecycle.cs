namespace Korvo.LocalServer;

using Newtonsoft.Json;

/// <summary>Starts and ends the battles of a player, and returns him to an unfinished battle.</summary>
public static class BattleLifecycle
{
    /// <summary>
    /// Starts a battle and invites all players to it. It begins to run when the turn is committed. Players who are
    /// still in another battle then give that one up.
    /// </summary>
    /// <param name="paidPrice">What the player has paid. He gets it back if the battle cannot be finished.</param>
    /// <param name="isDebug">Whether a debug battle was requested. Only test realms allow it.</param>
    public static void StartBattle(
        this Turn turn,
        BattlePlan plan,
        List<ShortItemDto>? paidPrice = null,
        bool isDebug = false,
        bool isStepByStep = false
    )
    {
        isDebug &= turn.Server.Realm.IsTestRealm;
        var battle = new Battle(plan, turn.Content.Tables.Battle)
        {
            IsDebug = isDebug,
            IsStepByStep = isDebug && isStepByStep,
        };
        var battles = turn.Server.Battles;
        var running = new RunningBattle(battle, turn.Now);
        foreach (var party in plan.Parties)
        {
            turn.Require(party.Heroes.Count > 0, "error_battle_no_heroes");
            var player = turn.ForPlayer(party.Player);
            player.RequireCanLeaveBattle();
            // This returns the price of the search, unless this is the battle that the player has searched for.
            if (plan.Type != BattleType.RATING_PVP)
                player.StopSearching();
            player.SendBattleInvite(plan);
            player.Publish(new BattleStarted(plan.Type, plan.MissionId));
        }

        // Only the player who starts the battle has paid for it. If he gives up another battle for it, he does not get
        // that one's price back. For a rated battle, Matchmaking then sets the deposits of both players.
        turn.Account.BattleDeposit.BattleId = plan.Id;
        turn.Account.BattleDeposit.Price = Json.Copy(paidPrice ?? []);
        turn.Transaction.RunAfterCommit(() => battles.Add(running));
    }

    /// <summary>Throws a refusal if the player must not leave his current battle for another one.</summary>
    internal static void RequireCanLeaveBattle(this Turn turn)
    {
        var current = turn.Server.Battles.FindCurrentBattle(turn.Player);
        string? error = current?.Execute(turn.Player, FindLeaveError);
        if (error != null)
            throw new Refusal(error);
    }

    /// <summary>The error if a player must not leave this battle for another one; null if he may.</summary>
    static string? FindLeaveError(Battle battle, Side side)
    {
        // A battle against another player can be given up, but not left for another battle.
        if (battle.IsBetweenPlayers && battle.Winner == BattleTeamEnum.NONE)
            return "error_battle_rival";
        // A winner must wait until his victory is processed, because it may change which battles he can start.
        return battle.Winner == side.Team ? "error_battle_phase" : null;
    }

    /// <summary>The error if a battle's labyrinth or clan boss no longer exists, so that it cannot continue.</summary>
    static string? FindExpiryError(this Turn turn, BattlePlan plan) =>
        plan.Type switch
        {
            BattleType.LABYRINTH when !turn.IsLabyrinthBattleOpen(plan) => "error_labyrinth_battle_over",
            BattleType.CLAN_BOSS when !turn.IsBossBattleOpen(plan.Id) => "error_clan_boss_left",
            _ => null,
        };

    /// <summary>Called after the sign-in: returns the player to a battle that still runs, or to the town.</summary>
    internal static GameScene RestoreScene(this Turn turn)
    {
        turn.ShowUnseenVictory();
        turn.ShowUnseenChests();

        turn.ResumeBattle();
        turn.RemoveExpiredBattle(); // This can be the one that was just resumed.

        var current = turn.Server.Battles.FindCurrentBattle(turn.Player);
        if (current != null)
        {
            turn.SendBattleInvite(current.Plan);
            return GameScene.BATTLE;
        }
        turn.ReturnDeposit();
        return GameScene.TOWN;
    }

    static void RemoveExpiredBattle(this Turn turn)
    {
        var current = turn.Server.Battles.FindCurrentBattle(turn.Player);
        if (current == null || turn.FindExpiryError(current.Plan) is not { } error)
            return;

        // Not undone if this turn fails. This does no harm, because the next sign-in also returns the price.
        turn.Server.Battles.Remove(current);
        // The client shows the error of a failed invitation.
        turn.Push(RemoteEventName.battle_invite, new ServerInviteCallbackModel { Error = error });
    }

    /// <summary>Returns the price of a battle that no longer exists, because it could not be finished.</summary>
    static void ReturnDeposit(this Turn turn)
    {
        var deposit = turn.Account.BattleDeposit;
        if (deposit.BattleId == null)
            return;

        string lostBattle = deposit.BattleId;
        var price = deposit.Price;
        deposit.Clear();
        turn.GrantBeyondLimits(price);
        turn.Publish(new BattleAborted(lostBattle));
    }

    /// <param name="sendResult">False if the player has already gone on to another battle.</param>
    internal static void EndBattle(this Turn turn, Battle battle, Side side, bool sendResult)
    {
        if (turn.Account.BattleDeposit.BattleId == battle.Plan.Id)
            turn.Account.BattleDeposit.Clear();
        turn.PayForCasts(side.CastCounts);
        turn.SaveRecording(battle, side);

        // The handlers of this event add the rewards to the result. They run at the end of the turn, before it is sent.
        var ended = CreateBattleEnded(battle, side);
        turn.Publish(ended);
        if (sendResult)
            turn.Push(RemoteEventName.battle_result, ended.Result);
        if (ended.IsWon)
            turn.RememberVictory(ended.Result, canClientShowIt: side.IsWatching);
    }

    internal static BattleEnded CreateBattleEnded(Battle battle, Side side)
    {
        var plan = battle.Plan;
        bool isWon = battle.IsWonBy(side);
        var result = CreateResult(plan.Id, plan.Type, plan.MissionId, isWon);
        var heroes = side.Heroes.Where(hero => hero.HasFought).Select(hero => hero.Id);
        return new(result, isWon, [.. heroes])
        {
            Health = side.Heroes.ToDictionary(hero => hero.Id, hero => hero.Health),
            BossWounds = battle.BossWounds,
        };
    }

    internal static BattleResultModel CreateResult(string id, BattleType type, string? missionId, bool isWon) =>
        new()
        {
            Error = ServerError.OK,
            BattleId = id,
            BattleType = type,
            MissionId = missionId,
            Status = isWon ? "Win" : "Lose",
            Reward = [],
            UnitExps = [],
            UnitHeal = [],
        };

    internal static void SendBattleInvite(this Turn turn, BattlePlan plan) =>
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

public sealed record BattleStarted(BattleType Type, string? MissionId) : DomainEvent;

/// <summary>A battle could not be finished, for example after a server error. The player got its price back.</summary>
public sealed record BattleAborted(string BattleId) : DomainEvent;

/// <summary>A battle is over. The handlers for its type add the rewards to the result before it is sent.</summary>
/// <param name="Heroes">The ids of the player's heroes who took part.</param>
public sealed record BattleEnded(BattleResultModel Result, bool IsWon, List<string> Heroes) : DomainEvent
{
    /// <summary>The remaining health of the player's heroes, by their ids. Empty after an automatic battle.</summary>
    public Dictionary<string, int> Health { get; init; } = [];

    /// <summary>How many skins of a clan boss have burst.</summary>
    public int BossWounds { get; init; }

    /// <summary>If true, the rewards were already granted, and only quests and statistics are updated.</summary>
    public bool IsAlreadyRewarded { get; init; }
}

/// <summary>
/// What is stored of the player's current battle: the price, which he gets back if the battle cannot be finished, and
/// the battle itself if he has left.
/// </summary>
sealed class BattleDeposit
{
    public string? BattleId;
    public List<ShortItemDto> Price = [];

    /// <summary>The battle as it was when the player left; null while he is connected.</summary>
    [JsonProperty("Left")]
    public Recording? UnfinishedBattle;

    /// <summary>Forgets the battle and its price, without returning the price to the player.</summary>
    public void Clear()
    {
        BattleId = null;
        Price = [];
        UnfinishedBattle = null;
    }
}

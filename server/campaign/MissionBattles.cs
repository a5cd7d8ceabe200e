namespace Korvo.LocalServer;

using Korvo.Game.EconomicModifiers;

/// <summary>The beginning and the happy end of every battle on the map, however it is fought.</summary>
public static class MissionBattles
{
    /// <summary>Refuses a mission that the player may not fight now, and takes its price.</summary>
    public static MissionDTO EnterMission(this Turn turn, string missionId, bool isAutoBattle, int runs = 1)
    {
        if (!isAutoBattle && (turn.EnterErrand(missionId) ?? turn.EnterLesson(missionId)) is { } battle)
            return battle;
        var account = turn.Account;
        var mission = turn.Config.GetMission(missionId) ?? throw new Refusal("incorrect_mission");
        var step = turn.StepOf(mission);
        if (step != null)
            turn.Require(turn.IsOpen(step), "error_mission_locked");
        else
        {
            turn.Require(!turn.IsEventOver(mission), "error_event_over");
            turn.Require(account.StateOf(missionId) != MissionState.Close, "error_mission_locked");
            turn.Require(
                account.StateOf(missionId) == MissionState.Active || !mission.ReplayIsNotAllowed,
                "error_mission_won"
            );
        }
        turn.Require(!isAutoBattle || step != null && turn.AllowsAutoBattle(step), "error_no_auto_battle");
        var price = isAutoBattle
            ? mission.AutoBattlePriceFor(account.PowerFor(mission), account.Info.IsPremium)
            : mission.Price;
        turn.SetPurpose(missionId).Pay(price.Multiply(runs));
        return mission;
    }

    /// <summary>Rolls the outcome of a battle that nobody leads.</summary>
    public static bool WinsAutoBattle(this Turn turn, MissionDTO mission)
    {
        int power = turn.Account.PowerFor(mission);
        return mission.AutoBattleOdds(power).IsSureWin() || turn.Random.NextDouble() < mission.AutoBattleChance(power);
    }

    /// <summary>
    /// Gives the rewards and the heroes their experience, opens what follows, and has the victory counted.
    /// </summary>
    public static Victory WinMission(this Turn turn, MissionDTO mission, IEnumerable<PlayerUnitDto> heroes)
    {
        var step = turn.StepOf(mission);
        bool isDoubled = step != null && turn.RollChance(Modified(turn, ModifierTargetType.battle_double_resource, 0));
        var victory = turn.TakeSpoils(
            mission.PossibleItems,
            turn.Content.Rules.MissionTerms[mission.Id].HeroExperience,
            heroes,
            isDoubled
        );
        if (step != null)
            turn.CountWin(step);
        else if (turn.Config.GetMission(mission.Id) != null && !turn.HasGoneWithItsEvent(mission))
            turn.Grant(ItemType.MISSION.Of(mission.Id));
        turn.Announce(new MissionWon(mission.Id, mission.MissionType));
        return victory with { IsDoubled = isDoubled };
    }

    /// <summary>Gives what a victory may bring, and the heroes their experience.</summary>
    public static Victory TakeSpoils(
        this Turn turn,
        IEnumerable<ChanceShortItemDto> spoils,
        int experience,
        IEnumerable<PlayerUnitDto> heroes,
        bool isDoubled = false
    )
    {
        var won = turn.Roll(spoils).Multiply(isDoubled ? 2 : 1);
        long lesson = (long)Math.Round(Modified(turn, ModifierTargetType.unit_exp, experience));
        var chest = won.Find(reward => reward is { Type: ItemType.LOOTBOX, Value: 1 });
        var rewards =
            chest == null ? turn.Grant(won) : turn.GrantInChest(chest.Id, won.Where(reward => reward != chest));
        return new(rewards, chest, [.. heroes.Select(hero => turn.TeachHero(hero, lesson))]);
    }

    static double Modified(Turn turn, ModifierTargetType type, double value) =>
        turn.Account.Economy.Modify(type, "", value);

    /// <summary>A result with a chest shows nothing else, so all that was won beside it comes out of it too.</summary>
    static List<InventoryItemDto> GrantInChest(this Turn turn, string chest, IEnumerable<ShortItemDto> beside)
    {
        var contents = turn.GrantBeyondLimits(beside.Concat(turn.RollChest(chest))).MergeStacks();
        turn.Push(
            RemoteEventName.reward,
            new RewardDto
            {
                RewardContainer = new ChestRewardContainer { ChestId = chest, Reward = contents },
            }
        );
        return contents;
    }
}

/// <summary>What a won battle has brought.</summary>
public sealed record Victory(List<InventoryItemDto> Rewards, ShortItemDto? Chest, List<UnitExpRewardModel> Experience)
{
    /// <summary>The heroes have come home from an expedition with twice as much.</summary>
    public bool IsDoubled { get; init; }
}

public sealed record MissionWon(string MissionId, string MissionType) : DomainEvent;

namespace Korvo.LocalServer;

using Korvo.Game.EconomicModifiers;

/// <summary>Starts the battles on the map and grants their rewards, also for automatic battles.</summary>
public static class MissionBattles
{
    /// <summary>Checks whether the player may fight a mission now, and takes its price.</summary>
    /// <param name="runs">For automatic battles: how many the player pays for.</param>
    public static MissionDTO EnterMission(this Turn turn, string missionId, bool isAutoBattle, int runs = 1)
    {
        if (!isAutoBattle)
        {
            // These battles are not on the map. They have their own conditions and prices.
            var battle = turn.EnterErrand(missionId) ?? turn.EnterTutorialBattle(missionId);
            if (battle != null)
                return battle;
        }

        var account = turn.Account;
        var mission = turn.Config.GetMission(missionId) ?? throw new Refusal("incorrect_mission");
        var step = turn.FindExpeditionStep(mission);
        if (step != null)
            turn.Require(turn.IsExpeditionStepOpen(step), "error_mission_locked");
        else
        {
            turn.Require(!turn.IsEventOver(mission), "error_event_over");
            var state = account.GetMissionState(missionId);
            turn.Require(state != MissionState.Close, "error_mission_locked");
            bool canReplay = !mission.ReplayIsNotAllowed;
            turn.Require(state == MissionState.Active || canReplay, "error_mission_won");
        }
        if (isAutoBattle)
            turn.Require(step != null && turn.CanAutoBattle(step), "error_no_auto_battle");

        var price = isAutoBattle
            ? mission.GetAutoBattlePrice(account.GetSquadPower(mission), account.Info.IsPremium)
            : mission.Price;
        turn.SetPurpose(missionId).Pay(price.Multiply(runs));
        return mission;
    }

    /// <summary>Decides at random whether an automatic battle is won.</summary>
    public static bool RollAutoBattleVictory(this Turn turn, MissionDTO mission)
    {
        int power = turn.Account.GetSquadPower(mission);
        // What the client shows as a sure victory is always won.
        bool isSure = mission.GetAutoBattleProbability(power).IsSureWin();
        return isSure || turn.Random.NextDouble() < mission.AutoBattleChance(power);
    }

    /// <summary>Grants the rewards and experience for a victory, and unlocks the missions that follow.</summary>
    public static Victory GrantMissionVictory(this Turn turn, MissionDTO mission, IEnumerable<PlayerUnitDto> heroes)
    {
        var step = turn.FindExpeditionStep(mission);
        double doublingChance = GetModifiedValue(turn, ModifierTargetType.battle_double_resource, baseValue: 0);
        bool isDoubled = step != null && turn.RollChance(doublingChance);
        var victory = turn.GrantBattleRewards(
            mission.PossibleItems,
            turn.Content.Tables.MissionTerms[mission.Id].HeroExperience,
            heroes,
            isDoubled
        );

        bool isOnMap = turn.Config.GetMission(mission.Id) != null; // false for the battles that citizens offer
        if (step != null)
            turn.RecordExpeditionWin(step);
        else if (isOnMap && !turn.IsClosedEventMission(mission))
            turn.Grant(ItemType.MISSION.Of(mission.Id)); // completes the mission
        turn.Publish(new MissionWon(mission.Id, mission.MissionType));
        return victory with { IsDoubled = isDoubled };
    }

    /// <summary>Rolls and grants the rewards for a victory, and gives the heroes their experience.</summary>
    public static Victory GrantBattleRewards(
        this Turn turn,
        IEnumerable<ChanceShortItemDto> loot,
        int experience,
        IEnumerable<PlayerUnitDto> heroes,
        bool isDoubled = false
    )
    {
        var won = turn.RollItems(loot).Multiply(isDoubled ? 2 : 1);
        long heroExperience = (long)Math.Round(GetModifiedValue(turn, ModifierTargetType.unit_exp, experience));

        // The result can show a single chest, and nothing else then. Two equal ones are opened like any other reward.
        var chest = won.Find(reward => reward is { Type: ItemType.LOOTBOX, Value: 1 });
        var otherRewards = won.Where(reward => reward != chest);
        var rewards = chest == null ? turn.Grant(won) : turn.OpenChestWithRewards(chest.Id, otherRewards);
        return new(rewards, chest, [.. heroes.Select(hero => turn.GrantHeroExperience(hero, heroExperience))]);
    }

    static double GetModifiedValue(Turn turn, ModifierTargetType type, double baseValue) =>
        turn.Account.CurrentModifiers.Modify(type, targetId: "", baseValue);

    /// <summary>Opens a chest, and adds all other rewards to its contents. The result shows only the chest.</summary>
    static List<InventoryItemDto> OpenChestWithRewards(
        this Turn turn,
        string chestId,
        IEnumerable<ShortItemDto> otherRewards
    )
    {
        var contents = turn.GrantBeyondLimits(otherRewards.Concat(turn.RollChest(chestId))).MergeStacks();
        turn.Push(
            RemoteEventName.reward,
            new RewardDto
            {
                RewardContainer = new ChestRewardContainer { ChestId = chestId, Reward = contents },
            }
        );
        return contents;
    }
}

/// <summary>The rewards for a victory.</summary>
public sealed record Victory(List<InventoryItemDto> Rewards, ShortItemDto? Chest, List<UnitExpRewardModel> Experience)
{
    /// <summary>Whether the rewards of an expedition were doubled.</summary>
    public bool IsDoubled { get; init; }
}

public sealed record MissionWon(string MissionId, string MissionType) : DomainEvent;

namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// Does what a simulated player can do in his town right now. Traces each goal back to the first step that is possible,
/// and sends its request. What an earlier goal needs is set aside, so that no later goal uses it up. The methods return
/// whether their goal is reached.
/// </summary>
sealed partial class TownPlanner(Turn turn)
{
    const string Experience = "exp";

    /// <summary>The longest time until the player looks at his town again.</summary>
    static readonly TimeSpan MaxWait = TimeSpan.FromMinutes(10);

    readonly Account _account = turn.Account;
    readonly DynamicConfig _config = turn.Config;
    readonly Dictionary<string, long> _reservedAmounts = [];
    readonly HashSet<string> _reservedGear = [];
    readonly HashSet<string> _countedCrafts = [];
    readonly List<MissionDTO> _plannedBattles = [];
    readonly Plan _plan = new();

    public sealed class Plan
    {
        /// <summary>The mission that the player has started, if any.</summary>
        public string StartedMission;

        /// <summary>A battle for missing materials, in case there is nothing better to do.</summary>
        public string FallbackMission;

        /// <summary>The time until the next check, for example until a craft is finished.</summary>
        public TimeSpan WaitTime = MaxWait;
        public int StartedCrafts;

        /// <summary>The ids of everything that the player is working or waiting for.</summary>
        public readonly HashSet<string> MissingIds = [];

        /// <summary>The requests that were sent to the server, in order. A battle is always the last.</summary>
        public readonly List<(RemoteEventName Name, IRemoteData Body)> Requests = [];
    }

    /// <summary>Prepares the heroes for a mission, and uses everything else for the town.</summary>
    /// <param name="mission">Null after the story.</param>
    public Plan PrepareForMission(string mission)
    {
        bool isStoryOver = mission == null;
        CollectFinishedWork();
        if (!isStoryOver && PrepareHeroes(turn.Content.Tables.Battle.Expectations[mission]))
            _plannedBattles.Add(_config.GetMission(mission));

        // Battles for the mission come first. Those for the town are only fought after the story, or as a fallback.
        int missionBattleCount = _plannedBattles.Count;
        ManageTown(isStoryOver);
        int urgentBattleCount = isStoryOver ? _plannedBattles.Count : missionBattleCount;
        SellSpareGear();

        _plan.FallbackMission = _plannedBattles.Skip(urgentBattleCount).FirstOrDefault(CanPay)?.Id;
        if (urgentBattleCount > 0 && CanPay(_plannedBattles[0]))
        {
            _plan.StartedMission = _plannedBattles[0].Id;
            SendRequest(try_battle_start, new TryBattleStartData { MissionId = _plan.StartedMission });
        }

        if (_account.Crafts.Count > 0)
            ScheduleReturn(_account.Crafts.Min(craft => craft.VisibleEndTime));
        foreach (var house in _account.Houses.Where(house => house.UpgradeTimeEnd > 0))
            ScheduleReturn(house.UpgradeTimeEnd);
        return _plan;
    }

    bool CanPay(MissionDTO mission) => mission.Price.TrueForAll(part => _account.CountItems(part.Id) >= part.Value);

    void SendRequest(RemoteEventName name, IRemoteData request)
    {
        _plan.Requests.Add((name, request));
        turn.ExecuteRequest(name, request);
    }

    void CollectFinishedWork()
    {
        foreach (var craft in _account.RunningCrafts.FindAll(turn.IsCraftDone))
            SendRequest(craft_collect, new TakeCraftRequestDto { Uid = craft.Record.Uid });

        var upgraded = _account.Houses.FindAll(house =>
            house.UpgradeTimeEnd > 0 && house.UpgradeTimeEnd <= turn.UnixNow
        );
        foreach (var house in upgraded)
            SendRequest(complete_upgrade_house, new CompleteUpgradeHouseData { HouseID = house.ID });

        foreach (var store in _account.HouseStorage)
        {
            string resource = store.Storage[0].Id;
            int limit = _account.Limits.ResourceLimits.GetValueOrDefault(resource, int.MaxValue);
            if (_account.CountItems(resource) < limit)
                SendRequest(
                    house_collect_res,
                    new ExtractedResourcesCollectRequestModel { HouseType = store.HouseType, ResourceId = resource }
                );
        }
    }

    void SellSpareGear()
    {
        var itemIds = _account
            .Inventory.FindAll(item => IsSpare(item) && !_reservedGear.Contains(item.Id))
            .ConvertAll(item => item.Id);
        if (itemIds.Count == 0)
            return;

        SendRequest(item_sell_pack, new SellItemDto { ItemsToSell = itemIds });
        ScheduleReturn(turn.UnixNow);
    }

    /// <summary>Equips the heroes. Levels are bought last, because battles raise them for free.</summary>
    bool PrepareHeroes(Expectation expected)
    {
        bool areBarracksLargeEnough =
            _account.Limits.HeroMaxLevelLimit >= expected.Level
            && _account.Limits.BattleHeroLimit >= expected.Gear.Count;
        if (!areBarracksLargeEnough)
            UpgradeBuilding(HousesConst.BARRACKS_HOUSE);

        var heroes = _account.Heroes.FindAll(hero => expected.Gear.ContainsKey(hero.TemplateId));
        if (!TryReachAll(heroes, UnlockHero))
            return false;

        // Always works on both stars and gear, so that missing stars do not delay the gear.
        bool haveStars = TryReachAll(heroes, hero => AddStarIfNeeded(hero, expected.Level));
        bool haveGear = TryReachAll(
            heroes,
            hero => TryReachAll(expected.Gear[hero.TemplateId], piece => EquipGear(hero, piece))
        );
        return areBarracksLargeEnough
            && haveStars
            && haveGear
            && TryReachAll(heroes, hero => LevelUpHero(hero, expected.Level));
    }

    bool UnlockHero(PlayerUnitDto hero) =>
        hero.IsAvailable
        || TryBuy(
            [ItemType.TOKEN_RARITY.Of(hero.TemplateId, hero.UpgradeRarityTokenCount)],
            unit_unlock,
            new UnitUpRequestDto { UnitId = hero.Id }
        );

    bool AddStarIfNeeded(PlayerUnitDto hero, int targetLevel) =>
        !hero.IsMaxLevel
        || hero.Level >= targetLevel
        || TryBuy(
            hero.UpgradeStarPrice,
            unit_up,
            new UnitUpRequestDto
            {
                UnitId = hero.Id,
                EventCmd = UnitUpRequestDto.STAR_UP_CMD_EVENT,
                Level = hero.Star + 1,
            }
        );

    /// <summary>Buys one level. Returns false even then, because the next level may need a star first.</summary>
    bool LevelUpHero(PlayerUnitDto hero, int targetLevel)
    {
        if (hero.Level >= targetLevel)
            return true;
        TryBuy(
            hero.UpgradeLevelPrice,
            unit_up,
            new UnitUpRequestDto
            {
                UnitId = hero.Id,
                EventCmd = UnitUpRequestDto.LEVEL_UP_CMD_EVENT,
                Level = hero.Level + 1,
            }
        );
        return false;
    }

    /// <summary>Finds or crafts an item and equips it, or keeps it for later if its slot is still locked.</summary>
    bool EquipGear(PlayerUnitDto hero, string gearId)
    {
        var gear = _config.ArtifactsMap[gearId];
        if (turn.FindItems(hero.EquippedArtifacts).Exists(worn => turn.GetGearTemplate(worn).BID == gear.BID))
            return true;

        var piece = FindOrCraftGear(gear.BID, gear.Rarity);
        if (piece == null)
            return false;
        if (IsSlotUnlocked(hero, gear.Slot))
            SendRequest(equip_artifact, CreateEquipRequest(hero, piece));
        return true;
    }

    static bool IsSlotUnlocked(PlayerUnitDto hero, ArtifactSlot slot) =>
        slot switch
        {
            ArtifactSlot.AMULET => hero.IsCauUseAmulet,
            ArtifactSlot.RING => hero.IsCanUseRing,
            _ => slot <= ArtifactSlot.BODY,
        };

    static ModeHeroArtifactData CreateEquipRequest(PlayerUnitDto hero, InventoryItemDto piece) =>
        new()
        {
            UnitId = hero.Id,
            UnitType = "unit",
            ArtifactId = piece.Id,
        };

    bool TryMeetRequirement(ShortItemDto requirement) =>
        _account.Meets(requirement)
        || requirement.Type switch
        {
            ItemType.BUILD => UpgradeBuilding(requirement.Id),
            ItemType.BUILD_MASTER => TrainMaster(requirement.Id),
            ItemType.TECH => ResearchTechnology(requirement.Id),
            ItemType.PLAYER => PlanBattleFor(Experience),
            _ => AddMissing(requirement.Id),
        };

    /// <summary>
    /// Starts an upgrade. If several goals need the same upgrade, its price is set aside only once. Returns false even
    /// if it starts, because it takes some time.
    /// </summary>
    bool UpgradeBuilding(string building)
    {
        var house = _account.FindHouse(building);
        bool isUpgrading = house.UpgradeTimeEnd != 0;
        if (isUpgrading)
            return false;

        bool isNewGoal = _plan.MissingIds.Add(building);
        var level = _config.GetHouseConfig(house.ID);
        if (isNewGoal && TryReachAll(level.Requirements, TryMeetRequirement))
            TryBuy(level.UpgradePrices, upgrade_house, new UpgradeHouseData { HouseID = house.ID });
        return false;
    }

    bool ResearchTechnology(string technology)
    {
        int level = (_account.GetTechnologyLevel(technology) ?? 0) + 1;
        var step = _config.TechnologyTemplate.Find(step => step.Id == technology && step.Level == level);
        bool isNewGoal = _plan.MissingIds.Add(technology);
        return isNewGoal
            && TryReachAll(step.Requirements, TryMeetRequirement)
            && TryBuy(step.Price, tech_learn, new TechnologyLevelupRequestDto { TechId = technology, Level = level });
    }

    /// <summary>Trains a master with the recipe that gives the most experience and needs no gear.</summary>
    bool TrainMaster(string building)
    {
        var recipesWithoutGear = _account
            .GetKnownRecipes()
            .Where(recipe => recipe.HouseType == building && turn.CanUseRecipe(recipe))
            .Where(recipe => recipe.Ingredients.TrueForAll(part => part.Type == ItemType.COIN));
        return CraftItems(recipesWithoutGear.MaxBy(recipe => recipe.ExpPerCraft), _account.Limits.CraftSlotLimit);
    }

    /// <summary>Works towards a recipe: by research, by crafting the recipe before it, or by levelling up.</summary>
    bool LearnRecipe(string recipe)
    {
        if (_account.KnowsRecipe(recipe))
            return true;

        string technology = turn
            .Content.Tables.ResearchSamples.FirstOrDefault(sample => sample.Value.Exists(part => part.Id == recipe))
            .Key;
        if (technology != null)
            return ResearchTechnology(technology);

        var masteryStep = _config.CraftRecipes.Find(step => step.UpgradeData?.NewRecipeId == recipe);
        if (masteryStep == null)
            return PlanBattleFor(Experience);
        int missingCrafts = masteryStep.UpgradeData.MaxProgress - _account.GetCraftCount(masteryStep.TemplateId);
        return CraftItems(masteryStep, missingCrafts);
    }

    /// <summary>
    /// Starts crafts, as far as possible. Running crafts of the recipe are included in the number. Always returns false,
    /// because crafts take some time.
    /// </summary>
    bool CraftItems(CraftRecipeDto recipe, long times)
    {
        AddMissing(recipe.TemplateId);
        bool isAllowed = TryReachAll(
            recipe.UsageRequirements.Prepend(ItemType.BUILD.Of(recipe.HouseType)),
            TryMeetRequirement
        );
        bool isKnown = LearnRecipe(recipe.TemplateId);
        if (!isAllowed || !isKnown)
            return false;

        recipe = turn.GetUsableRecipe(recipe.Id, RecipeTypes.ItemRecipe);
        for (int i = 0; i < times; i++)
        {
            if (TryCountRunningCraft(recipe.TemplateId))
                continue;

            // Even without a free slot, the ingredients are set aside for a later craft.
            bool hasIngredients = TryReachAll(recipe.Ingredients, TryReserve);
            bool hasFreeSlot = _account.RunningCrafts.Count != _account.Limits.CraftSlotLimit;
            if (!hasIngredients || !hasFreeSlot)
                continue;

            SendPaidRequest(recipe.Ingredients, craft_start, new CraftRequestDto { CraftId = recipe.Id });
            _countedCrafts.Add(_account.RunningCrafts[^1].Record.Uid);
            _plan.StartedCrafts++;
        }
        return false;
    }

    /// <summary>Finds a running craft of the recipe that no goal has counted yet, and counts it.</summary>
    bool TryCountRunningCraft(string recipeId)
    {
        var uncounted = _account.RunningCrafts.Find(craft =>
            turn.FindRecipe(craft).TemplateId == recipeId && !_countedCrafts.Contains(craft.Record.Uid)
        );
        return uncounted != null && _countedCrafts.Add(uncounted.Record.Uid);
    }

    /// <summary>The number of items that one craft makes. It grows with mastery.</summary>
    long GetYield(CraftRecipeDto recipe) =>
        (_account.GetKnownRecipes().FirstOrDefault(known => known.TemplateId == recipe.TemplateId) ?? recipe)
            .Result[0]
            .Value;

    bool TryBuy(IEnumerable<ShortItemDto> price, RemoteEventName name, IRemoteData request)
    {
        if (!TryReachAll(price, TryReserve))
            return false;
        SendPaidRequest(price, name, request);
        ScheduleReturn(turn.UnixNow);
        return true;
    }

    void SendPaidRequest(IEnumerable<ShortItemDto> price, RemoteEventName name, IRemoteData request)
    {
        SendRequest(name, request);
        foreach (var part in price.Where(part => part.Type.IsAmount))
            _reservedAmounts[part.Id] -= part.Value;
    }

    /// <summary>Sets aside one part of a price. If there is too little, plans a battle or craft for more.</summary>
    bool TryReserve(ShortItemDto cost)
    {
        if (!cost.Type.IsAmount)
        {
            var minRarity = (cost as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None;
            return FindOrCraftGear(cost.Id, minRarity) != null;
        }

        _reservedAmounts[cost.Id] = _reservedAmounts.GetValueOrDefault(cost.Id) + cost.Value;
        long missing = Math.Min(_reservedAmounts[cost.Id] - _account.CountItems(cost.Id), cost.Value);
        if (missing <= 0)
            return true;

        if (FindExpedition(cost.Id) is { } expedition)
            _plannedBattles.Add(expedition);
        else if (FindRecipe(cost.Id) is { } recipe)
            CraftItems(recipe, (missing + GetYield(recipe) - 1) / GetYield(recipe));
        else
            PlanBattleFor(cost.Id);
        return AddMissing(cost.Id);
    }

    /// <summary>The spare item of the lowest sufficient rarity. If there is none, crafts it and returns null.</summary>
    InventoryItemDto FindOrCraftGear(string gear, Rarity minRarity)
    {
        var piece = _account
            .Inventory.Where(item => IsSpare(item) && !_reservedGear.Contains(item.Id))
            .Where(item => turn.GetGearTemplate(item).BID == gear && turn.GetGearTemplate(item).Rarity >= minRarity)
            .MinBy(item => turn.GetGearTemplate(item).Rarity);
        if (piece != null)
            _reservedGear.Add(piece.Id);
        else
            CraftItems(FindRecipe(_config.ItemArtifacts.Find(item => item.BID == gear).ID), 1);
        return piece;
    }

    /// <summary>Plans to repeat the last story mission that can give the item.</summary>
    bool PlanBattleFor(string rewardId)
    {
        var mission = turn
            .Content.Tables.Battle.Expectations.Keys.Select(_config.GetMission)
            .Where(mission =>
                !mission.ReplayIsNotAllowed && _account.GetMissionState(mission.Id) == MissionState.Complete
            )
            .LastOrDefault(mission => mission.PossibleItems.Exists(reward => reward.Item.Id == rewardId));
        if (mission != null)
            _plannedBattles.Add(mission);
        return AddMissing(rewardId);
    }

    /// <summary>The hardest level with this material where victory is certain, or else the first one.</summary>
    MissionDTO FindExpedition(string material)
    {
        var expedition = _config.GrindBuyResourcesMap.GetValueOrDefault(material);
        if (expedition == null)
            return null;

        var levels = _config
            .GrindBattleProgressions[expedition.TemplateId]
            .Where(turn.IsExpeditionStepOpen)
            .Select(step => _config.GetMission(step.MissionId))
            .ToList();
        return levels.FindLast(level => level.GetAutoBattleProbability(_account.GetSquadPower(level)).IsSureWin())
            ?? levels.FirstOrDefault();
    }

    CraftRecipeDto FindRecipe(string itemId) =>
        _config.CraftRecipes.Find(recipe =>
            recipe.RecipeType == RecipeTypes.ItemRecipe && recipe.Result[0].Id == itemId
        );

    void ScheduleReturn(long unixTime) =>
        _plan.WaitTime = TimeSpan.FromSeconds(Math.Clamp(unixTime - turn.UnixNow, 1, _plan.WaitTime.TotalSeconds));

    bool AddMissing(string id)
    {
        _plan.MissingIds.Add(id);
        return false;
    }

    bool IsSpare(InventoryItemDto item) =>
        item is { Types: ItemType.ITEM, Status: not ItemStatus.EQUIPPED, Locked: false }
        && !turn.IsReservedForLesson(item, itemsToGive: []);

    /// <summary>Tries to reach all goals, even after one of them fails. True if all are reached.</summary>
    static bool TryReachAll<T>(IEnumerable<T> goals, Func<T, bool> tryReach) =>
        goals.Count(goal => !tryReach(goal)) == 0;
}

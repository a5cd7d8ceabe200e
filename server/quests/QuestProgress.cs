namespace Korvo.LocalServer;

using Korvo.Const.Battle;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using static Korvo.Game.DTO.QuestTargetType;

/// <summary>Calculates how much of a quest the player has done.</summary>
public static class QuestProgress
{
    /// <summary>The progress of a story quest at its start, so that the player need not do anything twice.</summary>
    public static long GetInitialProgress(this Account account, StoryQuestTemplate quest, DynamicConfig config)
    {
        long countedBefore = account.EarlyQuestProgress.GetValueOrDefault(quest.Id);
        long? current = account.FindProgress(quest, config);
        if (current == null)
            return countedBefore;

        // Gear can be taken off, technologies can be reset, and statistics such as the number of friends can decrease.
        // For other targets, what was counted is not comparable: upgrades of ten heroes are no hero of level ten.
        bool canDecrease = quest.Target is EquipQuest or TechnologyQuest || quest.Counts != null;
        return canDecrease ? Math.Max(countedBefore, current.Value) : current.Value;
    }

    /// <summary>
    /// The progress of a story quest that follows from the player's current state. Null if it is counted by events.
    /// </summary>
    public static long? FindProgress(this Account account, StoryQuestTemplate quest, DynamicConfig config) =>
        quest.Counts == null ? account.FindProgress(quest.Target, config) : account.GetStatistic(quest.Counts);

    /// <summary>
    /// The progress that follows from the player's current state. Null for targets that are counted by events.
    /// </summary>
    public static long? FindProgress(this Account account, BaseQuestTarget target, DynamicConfig config) =>
        target switch
        {
            { Type: Level_up } => account.Level,
            { Type: Item_equiped } => account.Heroes.Sum(hero => hero.EquippedArtifacts.Count),
            BuildQuest { TemplateId: var building } => account.GetHouseLevel(building) ?? 0,
            TechnologyQuest { TemplateId: var technology } => account.GetTechnologyLevel(technology) ?? 0,
            UpgradeUnitQuest { HeroTemplateId: var hero } => account.GetBestHeroProgress(hero, target.Type),
            TowerQuest => account.Info.TowerLevel,
            CompletedQuest { TemplateId: var quest } => ToCount(account.HasCollectedQuest(quest)),
            CraftQuest { RecipeTemplateId: { Length: > 0 } recipe } => account.GetCraftCount(recipe),
            BattleQuest { Type: Battle_win, MissionTemplateId: { Length: > 0 } mission }
                when config.GetMission(mission) != null => ToCount(
                account.GetMissionState(mission) == MissionState.Complete
            ),
            EquipQuest { HeroTemplateId: { Length: > 0 } hero, TemplateId: { Length: > 0 } gear } => ToCount(
                account.HasEquipped(hero, gear, config)
            ),
            // Gifts that the player has already taken today are included. Otherwise, he would have to wait a day.
            ShopItemQuest when account.Shop.GiftsTaken.Count > 0 => 1,
            GrindBattleQuest { TemplateId: { Length: > 0 } place, Difficulty: 0 } => account.GetVictoryCount(
                config.FindExpedition(place)
            ) ?? 0,
            _ => null,
        };

    static long ToCount(bool isDone) => isDone ? 1 : 0;

    static bool HasCollectedQuest(this Account account, string questId) =>
        account.StoryQuests.Exists(given => given.QuestId == questId && given.Status == QuestStatus.Collected);

    /// <summary>The progress of the best hero among those that the quest accepts.</summary>
    static long GetBestHeroProgress(this Account account, string heroId, QuestTargetType targetType)
    {
        var wanted = account.Heroes.FindAll(one => one.IsAvailable && Matches(heroId, one.TemplateId));
        return wanted.Count == 0 ? 0 : wanted.Max(one => GetHeroProgress(one, targetType));
    }

    /// <summary>Whether the player can still reach the target of a daily quest today.</summary>
    /// <param name="openQuestCount">How many daily quests the player can still collect, including this one.</param>
    public static bool CanCompleteToday(this Turn turn, BaseQuestTarget target, int openQuestCount) =>
        target switch
        {
            { Type: Quest_daily } => openQuestCount > target.RequiredCount,
            TowerQuest => turn.Config.TowerMissions.Exists(floor => floor.Level >= turn.Account.Info.TowerLevel),
            UpgradeUnitQuest => turn.Account.Heroes.Exists(hero =>
                hero is { IsAvailable: true } and not { IsMaxLevel: true, IsMaxStar: true }
                && hero.Level < turn.Account.Limits.HeroMaxLevelLimit
            ),
            // If the daily mission has expired, a new one will replace it, so the quest can still be completed.
            BattleQuest { BattleType: BattleType.DAILY } => turn.Account.DailyMission.Ends <= turn.UnixNow
                || turn.Account.DailyMission.Battles.Exists(battle => battle.Status != MissionState.Complete),
            _ => true,
        };

    /// <summary>How much an event adds to the progress of a quest.</summary>
    public static long GetProgressFromEvent(this Turn turn, BaseQuestTarget target, DomainEvent domainEvent) =>
        (target, domainEvent) switch
        {
            // Duels are ignored, because friends could let each other win all day.
            (_, BattleStarted { Type: BattleType.DUEL } or BattleEnded { Result.BattleType: BattleType.DUEL }) => 0,
            (CraftQuest wanted, ItemCrafted craft) => craft.HasFailed
                ? 0
                : CountCraftedItems(turn, wanted, craft.Recipe.TemplateId, craft.Items),
            (CraftQuest wanted, MergeSaved merge) => CountCraftedItems(turn, wanted, recipeId: null, merge.Items),
            (SellItemQuest { SellType: SellType.ANY } wanted, ItemsSold sold) => CountSoldItems(turn, wanted, sold),
            (SellItemQuest wanted, CitizenServed { Trade: ItemRequestType.buy } sale) => CountTradedItems(
                turn,
                wanted,
                sale
            ),
            (CitizenGoldQuest, CitizenServed sale) => sale.Coins,
            (TechnologyQuest wanted, TechnologyLearned learned) => ToCount(Matches(wanted.TemplateId, learned.Id)),
            (EquipQuest wanted, ItemEquipped worn) => ToCount(MatchesEquippedItem(turn, wanted, worn)),
            (BattleQuest wanted, BattleEnded end) => ToCount(Matches(wanted, end)),
            (GrindBattleQuest wanted, MissionWon won) => ToCount(Matches(turn, wanted, won)),
            (TowerQuest, TowerFloorWon) => 1,
            (ShopItemQuest, ShopPurchase) => 1,
            (ClanBossQuest, BattleEnded { Result.BattleType: BattleType.CLAN_BOSS }) => 1,
            (BuildQuest wanted, HouseUpgraded upgraded) => ToCount(Matches(wanted.TemplateId, upgraded.Building)),
            (UpgradeUnitQuest wanted, HeroUpgraded upgraded) => ToCount(
                wanted.Type == upgraded.Gained && Matches(wanted.HeroTemplateId, upgraded.Hero)
            ),
            ({ Type: Level_up }, LevelReached) => 1,
            ({ Type: Login }, PlayerSignedIn) => 1,
            ({ Type: Battle_start }, BattleStarted) => 1,
            ({ Type: Battle_count }, BattleEnded) => 1,
            ({ Type: Battle_reward }, BattleEnded { Result: { Reward.Count: > 0 } or { Lootbox: not null } }) => 1,
            ({ Type: Quest_daily }, DailyQuestCollected) => 1,
            (CompletedQuest { Type: Quest_complete } wanted, StoryQuestCollected collected) => ToCount(
                Matches(wanted.TemplateId, collected.QuestId)
            ),
            _ => 0,
        };

    static bool Matches(BattleQuest wanted, BattleEnded end) =>
        end.IsWon == (wanted.Type == Battle_win)
        && Matches(wanted.MissionTemplateId, end.Result.MissionId)
        && (wanted.BattleType == BattleType.PVE || wanted.BattleType == end.Result.BattleType);

    static bool Matches(Turn turn, GrindBattleQuest wanted, MissionWon won) =>
        turn.Config.FindExpedition(won.MissionId) is { } place
        && Matches(turn.Config.FindExpedition(wanted.TemplateId), place)
        && turn.FindExpeditionStep(turn.Config.GetMission(won.MissionId))?.Difficulty >= wanted.Difficulty;

    static bool Matches(SellType wanted, CityRequestStatusType price) =>
        wanted switch
        {
            SellType.DISCOUNT => price == CityRequestStatusType.PriceLow,
            SellType.PRICE_INCREASE => price == CityRequestStatusType.PriceHigh,
            _ => true,
        };

    /// <summary>How many of the items that the quest asks for were sold to the town.</summary>
    static long CountSoldItems(Turn turn, SellItemQuest wanted, ItemsSold sold) =>
        -sold.Changes.Where(change => MatchesItem(turn, change, wanted)).Sum(change => change.Count);

    /// <summary>How many of the items that the quest asks for were sold to a citizen.</summary>
    static long CountTradedItems(Turn turn, SellItemQuest wanted, CitizenServed sale)
    {
        var thing = new InventoryItemDto { TemplateId = sale.Thing.Id, Types = sale.Thing.Type };
        return Matches(wanted.SellType, sale.Price) && MatchesItem(turn, thing, wanted) ? sale.Thing.Value : 0;
    }

    /// <summary>How many of the items that the quest asks for were crafted. One craft can produce several.</summary>
    static long CountCraftedItems(Turn turn, CraftQuest wanted, string? recipeId, List<InventoryItemDto> items) =>
        Matches(wanted.RecipeTemplateId, recipeId)
            ? items.Where(item => MatchesItem(turn, item, wanted)).Sum(item => item.Count)
            : 0;

    /// <summary>Whether an equipped item matches the quest. The event has the id of the hero or his template.</summary>
    static bool MatchesEquippedItem(Turn turn, EquipQuest wanted, ItemEquipped equipped)
    {
        string unit = turn.Account.Heroes.Find(hero => hero.Id == equipped.Unit)?.TemplateId ?? equipped.Unit;
        return turn.Config.TryGetArtifactConfig(equipped.Item, out var gear)
            && Matches(wanted.HeroTemplateId, unit)
            && Matches(wanted.TemplateId, gear.BID)
            && Matches(wanted.ArtifactType, gear.Type)
            && gear.Rarity >= wanted.RarityType;
    }

    static bool MatchesItem(Turn turn, InventoryItemDto item, CraftQuest wanted) =>
        MatchesItem(
            turn,
            item,
            wanted.TemplateId,
            wanted.ItemType,
            wanted.ArtifactType,
            wanted.RarityType,
            wanted.Level
        );

    static bool MatchesItem(Turn turn, InventoryItemDto item, SellItemQuest wanted) =>
        MatchesItem(
            turn,
            item,
            wanted.TemplateId,
            wanted.ItemType,
            wanted.ArtifactType,
            wanted.RarityType,
            wanted.Level
        );

    static bool MatchesItem(
        Turn turn,
        InventoryItemDto item,
        string templateId,
        ItemType itemType,
        ArtifactType gearType,
        Rarity rarity,
        int level
    )
    {
        turn.Config.TryGetArtifactConfig(item.TemplateId, out var gear); // null for other items
        return (Matches(templateId, item.TemplateId) || gear?.BID == templateId)
            && (itemType == 0 || itemType == item.Types)
            && (gearType == 0 || gearType == gear?.Type)
            && (rarity == Rarity.None || gear?.Rarity >= rarity)
            && (level == 0 || gear?.Level >= level);
    }

    /// <summary>
    /// Whether the hero wears this gear or a better version of it. For a dye, rune or enchantment, true if any of the
    /// player's items has it. Any other rune or enchantment is accepted too, because the player may only have had that.
    /// </summary>
    static bool HasEquipped(this Account account, string heroId, string itemId, DynamicConfig config)
    {
        var wantedGear = config.ItemArtifacts.Find(gear => gear.BID == itemId);
        bool isRune = config.RuneTemplate.Exists(rune => rune.Id == itemId);
        bool isEnchantment = config.EnchantmentTemplates.Exists(enchantment => enchantment.Id == itemId);
        return account.Inventory.Exists(item =>
            HasImprovement(item.Customization) || MatchesGear(item) && IsWornByHero(item)
        );

        bool HasImprovement(CustomizationData customization) =>
            isRune && customization.Rune != null
            || isEnchantment && customization.Enchantment != null
            || customization.Dyes.Exists(dye => dye.DyeTemplate == itemId);

        bool MatchesGear(InventoryItemDto item) =>
            wantedGear != null
            && config.ArtifactsMap.GetValueOrDefault(item.TemplateId) is { } gear
            && gear.GroupId == wantedGear.GroupId
            && gear.Level >= wantedGear.Level;

        bool IsWornByHero(InventoryItemDto item) =>
            account.Heroes.Exists(one => one.TemplateId == heroId && one.EquippedArtifacts.Contains(item.Id));
    }

    static bool Matches(string wanted, string? found) => string.IsNullOrEmpty(wanted) || wanted == found;

    /// <summary>
    /// Compares types of gear. In a quest, 0 means any type, although it is also the value for swords. So a quest for
    /// swords names their recipe instead.
    /// </summary>
    static bool Matches(ArtifactType wanted, ArtifactType found) => wanted == 0 || wanted == found;

    static long GetHeroProgress(PlayerUnitDto hero, QuestTargetType targetType) =>
        targetType switch
        {
            Unit_star => hero.Star,
            Unit_rarity => (int)hero.Rarity,
            _ => hero.Level,
        };
}

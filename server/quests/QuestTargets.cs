namespace Korvo.LocalServer;

using Korvo.Const.Battle;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using static Korvo.Game.DTO.QuestTargetType;

/// <summary>Calculates how much of a quest the player has done.</summary>
public static class QuestTargets
{
    /// <summary>The progress of a story quest if it does not depend on when the quest started; else null.</summary>
    public static long? Standing(this Account account, StoryQuestTemplate quest, DynamicConfig config) =>
        quest.Counts == null ? account.Standing(quest.Target, config) : account.Counted(quest.Counts);

    /// <summary>
    /// The progress that follows from the player's current state, so that he need not do anything a second time for the
    /// story. Null for targets that are counted by events.
    /// </summary>
    public static long? Standing(this Account account, BaseQuestTarget target, DynamicConfig config) =>
        target switch
        {
            { Type: Level_up } => account.Level,
            { Type: Item_equiped } => account.Heroes.Sum(hero => hero.EquippedArtifacts.Count),
            BuildQuest { TemplateId: var building } => account.HouseLevel(building) ?? 0,
            TechnologyQuest { TemplateId: var technology } => account.TechnologyLevel(technology) ?? 0,
            UpgradeUnitQuest { HeroTemplateId: var hero } => account.Best(hero, target.Type),
            TowerQuest => account.Info.TowerLevel,
            CompletedQuest { TemplateId: var quest } => Once(account.HasCollected(quest)),
            CraftQuest { RecipeTemplateId: { Length: > 0 } recipe } => account.TimesMade(recipe),
            BattleQuest { Type: Battle_win, MissionTemplateId: { Length: > 0 } mission }
                when config.GetMission(mission) != null => Once(account.StateOf(mission) == MissionState.Complete),
            EquipQuest { HeroTemplateId: { Length: > 0 } hero, TemplateId: { Length: > 0 } gear } => Once(
                account.IsWorn(hero, gear, config)
            ),
            // Today's gifts count if the player has already taken them. Otherwise he would have to wait until tomorrow.
            ShopItemQuest when account.Shop.GiftsTaken.Count > 0 => 1,
            GrindBattleQuest { TemplateId: { Length: > 0 } place, Difficulty: 0 } => account.Victories(
                config.FindExpedition(place)
            ) ?? 0,
            _ => null,
        };

    static long Once(bool isDone) => isDone ? 1 : 0;

    static bool HasCollected(this Account account, string quest) =>
        account.StoryQuests.Exists(given => given.QuestId == quest && given.Status == QuestStatus.Collected);

    /// <summary>The progress of the best hero among those that the quest accepts.</summary>
    static long Best(this Account account, string hero, QuestTargetType what)
    {
        var wanted = account.Heroes.FindAll(one => one.IsAvailable && Fits(hero, one.TemplateId));
        return wanted.Count == 0 ? 0 : wanted.Max(one => Reached(one, what));
    }

    /// <summary>Whether the player can still reach the target of a daily quest today.</summary>
    /// <param name="openQuests">How many daily quests the player can still collect, including this one.</param>
    public static bool IsLeftToday(this Turn turn, BaseQuestTarget target, int quests) =>
        target switch
        {
            { Type: Quest_daily } => quests > target.RequiredCount,
            TowerQuest => turn.Config.TowerMissions.Exists(floor => floor.Level >= turn.Account.Info.TowerLevel),
            UpgradeUnitQuest => turn.Account.Heroes.Exists(hero =>
                hero is { IsAvailable: true } and not { IsMaxLevel: true, IsMaxStar: true }
                && hero.Level < turn.Account.Limits.HeroMaxLevelLimit
            ),
            // A new day will also bring a new daily mission.
            BattleQuest { BattleType: BattleType.DAILY } => turn.Account.DailyMission.Ends <= turn.UnixNow
                || turn.Account.DailyMission.Battles.Exists(battle => battle.Status != MissionState.Complete),
            _ => true,
        };

    /// <summary>How much an event adds to the progress of a quest.</summary>
    public static long Progress(this Turn turn, BaseQuestTarget target, DomainEvent domainEvent) =>
        (target, domainEvent) switch
        {
            // Duels do not count, because friends could let each other win all day.
            (_, BattleBegun { Type: BattleType.DUEL } or BattleEnded { Result.BattleType: BattleType.DUEL }) => 0,
            (CraftQuest wanted, ItemCrafted craft) => craft.HasFailed
                ? 0
                : Made(turn, wanted, craft.Recipe.TemplateId, craft.Items),
            (CraftQuest wanted, MergeSaved merge) => Made(turn, wanted, null, merge.Items),
            (SellItemQuest { SellType: SellType.ANY } wanted, Sold sold) => Given(turn, wanted, sold),
            (SellItemQuest wanted, CitizenServed { Trade: ItemRequestType.buy } sale) => Given(turn, wanted, sale),
            (CitizenGoldQuest, CitizenServed sale) => sale.Coins,
            (TechnologyQuest wanted, TechnologyLearned learned) => Once(Fits(wanted.TemplateId, learned.Id)),
            (EquipQuest wanted, Equipped worn) => Once(IsPutOn(turn, wanted, worn)),
            (BattleQuest wanted, BattleEnded end) => Once(Fits(wanted, end)),
            (GrindBattleQuest wanted, MissionWon won) => Once(Fits(turn, wanted, won)),
            (TowerQuest, FloorWon) => 1,
            (ShopItemQuest, ShopPurchase) => 1,
            (ClanBossQuest, BattleEnded { Result.BattleType: BattleType.CLAN_BOSS }) => 1,
            (BuildQuest wanted, HouseUpgraded upgraded) => Once(Fits(wanted.TemplateId, upgraded.Building)),
            (UpgradeUnitQuest wanted, HeroRaised upgraded) => Once(Fits(wanted.HeroTemplateId, upgraded.Hero)),
            ({ Type: Level_up }, LevelReached) => 1,
            ({ Type: Login }, PlayerArrived) => 1,
            ({ Type: Battle_start }, BattleBegun) => 1,
            ({ Type: Battle_count }, BattleEnded) => 1,
            ({ Type: Battle_reward }, BattleEnded { Result: { Reward.Count: > 0 } or { Lootbox: not null } }) => 1,
            ({ Type: Quest_daily }, DailyQuestCollected) => 1,
            (CompletedQuest { Type: Quest_complete } wanted, StoryQuestCollected collected) => Once(
                Fits(wanted.TemplateId, collected.QuestId)
            ),
            _ => 0,
        };

    static bool Fits(BattleQuest wanted, BattleEnded end) =>
        end.IsWon == (wanted.Type == Battle_win)
        && Fits(wanted.MissionTemplateId, end.Result.MissionId)
        && (wanted.BattleType == BattleType.PVE || wanted.BattleType == end.Result.BattleType);

    static bool Fits(Turn turn, GrindBattleQuest wanted, MissionWon won) =>
        turn.Config.FindExpedition(won.MissionId) is { } place
        && Fits(turn.Config.FindExpedition(wanted.TemplateId), place)
        && turn.StepOf(turn.Config.GetMission(won.MissionId))?.Difficulty >= wanted.Difficulty;

    static bool Fits(SellType wanted, CityRequestStatusType price) =>
        wanted switch
        {
            SellType.DISCOUNT => price == CityRequestStatusType.PriceLow,
            SellType.PRICE_INCREASE => price == CityRequestStatusType.PriceHigh,
            _ => true,
        };

    /// <summary>How many of the items that the quest asks for were sold to the town.</summary>
    static long Given(Turn turn, SellItemQuest wanted, Sold sold) =>
        -sold.Changes.Where(change => IsWanted(turn, change, wanted)).Sum(change => change.Count);

    /// <summary>How many of the items that the quest asks for were sold to a citizen.</summary>
    static long Given(Turn turn, SellItemQuest wanted, CitizenServed sale)
    {
        var thing = new InventoryItemDto { TemplateId = sale.Thing.Id, Types = sale.Thing.Type };
        return Fits(wanted.SellType, sale.Price) && IsWanted(turn, thing, wanted) ? sale.Thing.Value : 0;
    }

    /// <summary>How many of the items that the quest asks for were crafted. One craft can produce several.</summary>
    static long Made(Turn turn, CraftQuest wanted, string? recipe, List<InventoryItemDto> items) =>
        Fits(wanted.RecipeTemplateId, recipe)
            ? items.Where(item => IsWanted(turn, item, wanted)).Sum(item => item.Count)
            : 0;

    /// <summary>Whether an equipped item matches the quest. The event has the id of the hero or his template.</summary>
    static bool IsPutOn(Turn turn, EquipQuest wanted, Equipped worn)
    {
        string unit = turn.Account.Heroes.Find(hero => hero.Id == worn.Unit)?.TemplateId ?? worn.Unit;
        return turn.Config.TryGetArtifactConfig(worn.Item, out var gear)
            && Fits(wanted.HeroTemplateId, unit)
            && Fits(wanted.TemplateId, gear.BID)
            && Fits(wanted.ArtifactType, gear.Type)
            && gear.Rarity >= wanted.RarityType;
    }

    static bool IsWanted(Turn turn, InventoryItemDto item, CraftQuest wanted) =>
        IsWanted(turn, item, wanted.TemplateId, wanted.ItemType, wanted.ArtifactType, wanted.RarityType, wanted.Level);

    static bool IsWanted(Turn turn, InventoryItemDto item, SellItemQuest wanted) =>
        IsWanted(turn, item, wanted.TemplateId, wanted.ItemType, wanted.ArtifactType, wanted.RarityType, wanted.Level);

    static bool IsWanted(
        Turn turn,
        InventoryItemDto item,
        string template,
        ItemType kind,
        ArtifactType gear,
        Rarity rarity,
        int level
    )
    {
        turn.Config.TryGetArtifactConfig(item.TemplateId, out var found);
        return (Fits(template, item.TemplateId) || found?.BID == template)
            && (kind == 0 || kind == item.Types)
            && (gear == 0 || gear == found?.Type)
            && (rarity == Rarity.None || found?.Rarity >= rarity)
            && (level == 0 || found?.Level >= level);
    }

    /// <summary>
    /// Whether the hero wears this gear or a better version of it. A dye counts on any of the player's items. If the
    /// quest asks for a rune or enchantment, any other one counts too, because the player may have had only that.
    /// </summary>
    static bool IsWorn(this Account account, string hero, string gear, DynamicConfig config)
    {
        var wanted = config.ItemArtifacts.Find(one => one.BID == gear);
        bool isRune = config.RuneTemplate.Exists(one => one.Id == gear);
        bool isEnchantment = config.EnchantmentTemplates.Exists(one => one.Id == gear);
        return account.Inventory.Exists(item => IsFinished(item.Customization) || IsIt(item) && IsHis(item));

        bool IsFinished(CustomizationData its) =>
            isRune && its.Rune != null
            || isEnchantment && its.Enchantment != null
            || its.Dyes.Exists(dye => dye.DyeTemplate == gear);

        bool IsIt(InventoryItemDto item) =>
            wanted != null
            && config.ArtifactsMap.GetValueOrDefault(item.TemplateId) is { } found
            && found.GroupId == wanted.GroupId
            && found.Level >= wanted.Level;

        bool IsHis(InventoryItemDto item) =>
            account.Heroes.Exists(one => one.TemplateId == hero && one.EquippedArtifacts.Contains(item.Id));
    }

    static bool Fits(string wanted, string? found) => string.IsNullOrEmpty(wanted) || wanted == found;

    /// <summary>
    /// Compares types of gear. In a quest, 0 means any type, although it is also the value for swords. So a quest for
    /// swords names their recipe instead.
    /// </summary>
    static bool Fits(ArtifactType wanted, ArtifactType found) => wanted == 0 || wanted == found;

    static long Reached(PlayerUnitDto hero, QuestTargetType what) =>
        what switch
        {
            Unit_star => hero.Star,
            Unit_rarity => (int)hero.Rarity,
            _ => hero.Level,
        };
}

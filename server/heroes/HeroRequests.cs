namespace Korvo.LocalServer;

/// <summary>
/// Unlocks heroes, and upgrades their levels, stars and rarities. Requests name the new value, so that a repeated
/// request is not paid twice.
/// </summary>
static class HeroRequests
{
    const int MaxLevelsAtOnce = 10;

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => turn.UpdateHeroes();

    /// <summary>Updates the heroes of an older saved game: adds missing ones, and applies the current tables.</summary>
    public static void UpdateHeroes(this Turn turn)
    {
        var heroes = turn.Account.Heroes;
        var templates = turn.Content.Tables.Heroes;
        foreach (var template in templates)
        {
            var hero = heroes.Find(known => known.TemplateId == template.Id);
            if (hero == null)
            {
                hero = new()
                {
                    Id = template.Id,
                    TemplateId = template.Id,
                    Level = 1,
                    Rarity = template.Rarity,
                };
                heroes.Add(hero);
            }

            // The current tables may require more stars for the hero's level.
            while (turn.Content.Tables.HeroStars.Find(x => x.Star == hero.Star)?.MaxLevel < hero.Level)
                hero.Star++;
            HeroRules.UpdateHero(hero, turn.FindItems(hero.EquippedArtifacts), turn.Content.Tables, turn.Config);
        }
    }

    /// <summary>Makes a hero available. The account has a record for every hero from the start.</summary>
    [GrantHandler(ItemType.UNIT)]
    static void GrantHero(Turn turn, ShortItemDto reward)
    {
        var hero =
            turn.Account.Heroes.Find(known => known.TemplateId == reward.Id)
            ?? throw new ArgumentException($"The tables have no hero {reward.Id}.");
        if (hero.IsAvailable)
            return;
        hero.IsAvailable = true;
        turn.UpdateHeroStats(hero);
        turn.Publish(new HeroJoined(hero.TemplateId));
    }

    [Request(RemoteEventName.unit_unlock)]
    static void UnlockHero(Turn turn, UnitUpRequestDto request)
    {
        var hero =
            turn.Account.Heroes.Find(known => known.Id == request.UnitId)
            ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
        turn.Require(!hero.IsAvailable, "error_step_done");
        var template = turn.Content.Tables.Heroes.Find(x => x.Id == hero.TemplateId);
        // The player's TowerLevel is the floor after the last one that he has won.
        turn.Require(template != null && turn.Account.Info.TowerLevel > template.TowerLevel, "error_hero_tower");

        PayTokens(turn, hero);
        turn.Grant(ItemType.UNIT.Of(hero.TemplateId));
        foreach (var piece in turn.GrantBeyondLimits(template.Brings))
            turn.EquipItem(hero.Id, piece.Id);
    }

    [Request(RemoteEventName.unit_up)]
    static void UpgradeHero(Turn turn, UnitUpRequestDto request)
    {
        var hero = turn.GetHero(request.UnitId);
        int newValue = request.Level; // the new level, star or rarity
        switch (request.EventCmd)
        {
            case UnitUpRequestDto.LEVEL_UP_CMD_EVENT:
                turn.Require(newValue == hero.Level + 1, "error_step_done");
                BuyHeroLevels(turn, hero, newValue);
                CompleteUpgrade(turn, hero, QuestTargetType.Unit_level);
                break;
            case UnitUpRequestDto.STAR_UP_CMD_EVENT:
                turn.Require(newValue == hero.Star + 1, "error_step_done");
                turn.Require(hero is { IsMaxLevel: true, IsMaxStar: false }, "error_hero_no_star");
                turn.SetPurpose(hero.TemplateId).Pay(hero.UpgradeStarPrice);
                hero.Star++;
                CompleteUpgrade(turn, hero, QuestTargetType.Unit_star);
                break;
            case UnitUpRequestDto.RARITY_UP_CMD_EVENT:
                turn.Require(!hero.IsMaxRarity, "error_hero_max_rarity");
                turn.Require(newValue == (int)hero.Rarity + 1, "error_step_done");
                PayTokens(turn, hero);
                turn.SetPurpose(hero.TemplateId).Pay(hero.UpgradeRarityPrice);
                hero.Rarity++;
                CompleteUpgrade(turn, hero, QuestTargetType.Unit_rarity);
                break;
            default:
                throw new Refusal(Refusal.BadRequest);
        }
    }

    [Request(RemoteEventName.unit_up_many_levels)]
    static void UpgradeHeroLevels(Turn turn, UnitUpRequestDto request)
    {
        var hero = turn.GetHero(request.UnitId);
        turn.Require(request.Level > hero.Level, "error_step_done");
        BuyHeroLevels(turn, hero, request.Level);
        CompleteUpgrade(turn, hero, QuestTargetType.Unit_level);
    }

    /// <summary>Returns the highest level that stars, barracks and money allow, and the price for it.</summary>
    [Request(RemoteEventName.unit_up_cost_ten_or_less)]
    static UnitLevelUpTenOrLessModel GetAffordableLevels(Turn turn, CharacterGetLevelsUpCostRequest request)
    {
        var hero = turn.GetHero(request.UnitId);
        int limit = Math.Min(hero.MaxLevel, turn.Account.Limits.HeroMaxLevelLimit);
        int maxLevel = Math.Min(hero.Level + MaxLevelsAtOnce, limit);
        int level = hero.Level;
        while (level < maxLevel && CanPayFor(level + 1))
            level++;
        return new() { TotalLevels = level, TotalCost = GetLevelCost(turn, hero, level) };

        bool CanPayFor(int newLevel) =>
            GetLevelCost(turn, hero, newLevel).TrueForAll(part => turn.Account.CountItems(part.Id) >= part.Value);
    }

    [Request(RemoteEventName.unit_get_level_up_data)]
    static TryOnItemCallbackModel PreviewNextLevel(Turn turn, CharacterGetLevelUpDataRequest request)
    {
        var hero = turn.GetHero(request.Uid);
        int nextLevel = Math.Max(Math.Min(request.NextLevel, hero.MaxLevel), hero.Level);
        return new() { Unit = turn.PreviewHero(hero, preview => preview.Level = nextLevel) };
    }

    [Request(RemoteEventName.unit_get_rarity_up_data)]
    static TryOnItemCallbackModel PreviewNextRarity(Turn turn, CharacterGetLevelUpDataRequest request)
    {
        var hero = turn.GetHero(request.Uid);
        var nextRarity = hero.IsMaxRarity ? hero.Rarity : hero.Rarity + 1;
        return new() { Unit = turn.PreviewHero(hero, preview => preview.Rarity = nextRarity) };
    }

    static void BuyHeroLevels(Turn turn, PlayerUnitDto hero, int level)
    {
        turn.Require(level <= hero.MaxLevel, "error_hero_max_level");
        turn.Require(level <= turn.Account.Limits.HeroMaxLevelLimit, "error_hero_level_limit");
        turn.SetPurpose(hero.TemplateId).Pay(GetLevelCost(turn, hero, level));
        hero.Level = level;
    }

    /// <summary>The price from the hero's current level to a new one, with one entry for each currency.</summary>
    static List<ShortItemDto> GetLevelCost(Turn turn, PlayerUnitDto hero, int newLevel) =>
        [
            .. from step in turn.Content.Tables.HeroLevels
            where step.Level >= hero.Level && step.Level < newLevel && step.Price != null
            group step.Price by step.Price.Id into prices
            select prices.First().WithValue(prices.Sum(price => price.Value)),
        ];

    static void PayTokens(Turn turn, PlayerUnitDto hero)
    {
        turn.Require(turn.Account.CountItems(hero.TemplateId) >= hero.UpgradeRarityTokenCount, "error_hero_tokens");
        turn.Pay(ItemType.TOKEN_RARITY.Of(hero.TemplateId, hero.UpgradeRarityTokenCount));
    }

    static void CompleteUpgrade(Turn turn, PlayerUnitDto hero, QuestTargetType gained)
    {
        bool hadAmulet = hero.IsCauUseAmulet;
        bool hadRing = hero.IsCanUseRing;
        turn.UpdateHeroStats(hero);
        // Removes the rest of the experience at the highest level of all, where ExpNeed is 0.
        hero.Exp = Math.Min(hero.Exp, hero.ExpNeed);

        if (hero.IsCauUseAmulet && !hadAmulet)
            turn.AddSlotBadge(hero, ArtifactSlot.AMULET);
        if (hero.IsCanUseRing && !hadRing)
            turn.AddSlotBadge(hero, ArtifactSlot.RING);

        turn.Publish(new HeroUpgraded(hero.TemplateId, gained, hero.Level, hero.Star, hero.Rarity));
    }
}

public sealed record HeroJoined(string Hero) : DomainEvent;

/// <summary>A hero has gained levels, a star or a rarity. The event contains his new values.</summary>
/// <param name="Gained">The type of quest for what he has gained.</param>
public sealed record HeroUpgraded(string Hero, QuestTargetType Gained, int Level, int Stars, Rarity Rarity)
    : DomainEvent;

namespace Korvo.LocalServer;

/// <summary>Gives heroes the experience from their battles.</summary>
public static class HeroTraining
{
    /// <summary>
    /// Raises the hero's level as far as his stars and the barracks allow. At this limit he gets no more experience,
    /// but keeps the surplus from reaching it.
    /// </summary>
    public static UnitExpRewardModel GrantHeroExperience(this Turn turn, PlayerUnitDto hero, long experience)
    {
        var result = new UnitExpRewardModel
        {
            UnitId = hero.Id,
            CurrentExpBefore = hero.Exp,
            CurrentLevelBefore = hero.Level,
            ExpCap = [hero.ExpNeed],
            TotalGainedExp = CanGainLevel() ? experience : 0,
        };

        hero.Exp += result.TotalGainedExp;
        while (CanGainLevel() && hero.Exp >= hero.ExpNeed)
        {
            hero.Level++;
            hero.Exp -= hero.ExpNeed;
            turn.UpdateHeroStats(hero);
            result.ExpCap.Add(hero.ExpNeed);
        }
        if (!CanGainLevel() && hero.Exp > hero.ExpNeed)
        {
            result.TotalGainedExp -= hero.Exp - hero.ExpNeed;
            hero.Exp = hero.ExpNeed;
        }

        result.CurrentExpAfter = hero.Exp;
        result.CurrentLevelAfter = hero.Level;
        if (result.IsLevelUp)
            turn.Publish(
                new HeroUpgraded(hero.TemplateId, QuestTargetType.Unit_level, hero.Level, hero.Star, hero.Rarity)
            );
        turn.Refresh(RemoteEventName.player);
        return result;

        bool CanGainLevel() => !hero.IsMaxLevel && hero.Level < turn.Account.Limits.HeroMaxLevelLimit;
    }
}

namespace Korvo.LocalServer;

/// <summary>Gives heroes the experience from their battles.</summary>
public static class HeroTraining
{
    /// <summary>
    /// Raises the hero's level as far as his stars and the barracks allow. At this limit he gets no more experience,
    /// but keeps what was left over when he reached it.
    /// </summary>
    public static UnitExpRewardModel GrantHeroExperience(this Turn turn, PlayerUnitDto hero, long experience)
    {
        var lesson = new UnitExpRewardModel
        {
            UnitId = hero.Id,
            CurrentExpBefore = hero.Exp,
            CurrentLevelBefore = hero.Level,
            ExpCap = [hero.ExpNeed],
            TotalGainedExp = CanRise() ? experience : 0,
        };
        hero.Exp += lesson.TotalGainedExp;
        while (CanRise() && hero.Exp >= hero.ExpNeed)
        {
            hero.Level++;
            hero.Exp -= hero.ExpNeed;
            turn.UpdateHeroStats(hero);
            lesson.ExpCap.Add(hero.ExpNeed);
        }
        if (!CanRise() && hero.Exp > hero.ExpNeed)
        {
            lesson.TotalGainedExp -= hero.Exp - hero.ExpNeed;
            hero.Exp = hero.ExpNeed;
        }
        lesson.CurrentExpAfter = hero.Exp;
        lesson.CurrentLevelAfter = hero.Level;
        if (lesson.IsLevelUp)
            turn.Publish(new HeroUpgraded(hero.TemplateId, hero.Level, hero.Star, hero.Rarity));
        turn.Refresh(RemoteEventName.player);
        return lesson;

        bool CanRise() => !hero.IsMaxLevel && hero.Level < turn.Account.Limits.HeroMaxLevelLimit;
    }
}

namespace Korvo.LocalServer;

/// <summary>What heroes learn in battles.</summary>
public static class HeroTraining
{
    /// <summary>
    /// Raises the hero as far as his stars and the barracks allow. There he learns no more, but what was left over when he
    /// came there counts towards the next level.
    /// </summary>
    public static UnitExpRewardModel TeachHero(this Turn turn, PlayerUnitDto hero, long experience)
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
            turn.Recompute(hero);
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
            turn.Announce(new HeroRaised(hero.TemplateId, hero.Level, hero.Star, hero.Rarity));
        turn.Refresh(RemoteEventName.player);
        return lesson;

        bool CanRise() => !hero.IsMaxLevel && hero.Level < turn.Account.Limits.HeroMaxLevelLimit;
    }
}

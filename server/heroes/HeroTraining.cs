namespace Korvo.LocalServer;

/// <summary>What heroes learn in battles.</summary>
public static class HeroTraining
{
    /// <summary>Raises the hero as far as his stars and the barracks allow; what he cannot use there is lost.</summary>
    public static UnitExpRewardModel TeachHero(this Turn turn, PlayerUnitDto hero, long experience)
    {
        var lesson = new UnitExpRewardModel
        {
            UnitId = hero.Id,
            CurrentExpBefore = hero.Exp,
            CurrentLevelBefore = hero.Level,
            ExpCap = [hero.ExpNeed],
            TotalGainedExp = experience,
        };
        hero.Exp += experience;
        while (CanRise() && hero.Exp >= hero.ExpNeed)
        {
            hero.Level++;
            hero.Exp -= hero.ExpNeed;
            turn.Recompute(hero);
            lesson.ExpCap.Add(hero.ExpNeed);
        }
        if (!CanRise())
        {
            lesson.TotalGainedExp = Math.Max(experience - hero.Exp, 0);
            hero.Exp = 0;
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

namespace Korvo.LocalServer;

using Citizens;

/// <summary>Who is out in the streets.</summary>
static class Townsfolk
{
    /// <summary>Few, because each takes the place of a hero or another passer-by.</summary>
    [View(RemoteEventName.citizens)]
    static CitizensData Out(Turn turn)
    {
        var rules = turn.Content.Rules;
        var ofTheDay = rules.Strollers.Where((_, place) => place == turn.Now.DayOfYear % rules.Strollers.Count);
        var all = rules.Couriers.Concat(turn.Account.QuestGivers).Concat(ofTheDay).Distinct();
        return new() { Citizens = [.. all.Select(id => new CitizetDto { Id = id, VisualId = id })] };
    }
}

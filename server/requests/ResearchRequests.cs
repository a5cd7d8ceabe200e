namespace Korvo.LocalServer;

/// <summary>The technologies that the player has learned.</summary>
static class ResearchRequests
{
    /// <summary>The count of the reward is the level.</summary>
    [Gives(ItemType.TECH)]
    static void Teach(Turn turn, ShortItemDto reward)
    {
        if (!turn.Config.TechnologyTemplate.Exists(step => step.Id == reward.Id && step.Level == reward.Value))
            throw new ArgumentException($"The tables have no {reward.Id} at level {reward.Value}.");
        var all = turn.Account.Technologies;
        if (all.Find(known => known.Id == reward.Id) is not { } technology) all.Add(technology = new() { Id = reward.Id });
        technology.Level = Math.Max(technology.Level, (int)reward.Value);
        // The client looks anew at which recipes are open when it is told how often each was made.
        turn.Refresh(RemoteEventName.player, RemoteEventName.craft_statistic_list);
    }
}

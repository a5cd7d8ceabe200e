namespace Korvo.LocalServer;

/// <summary>The player's technologies. Their effects are stored as permanent modifiers, one for each level.</summary>
static class ResearchRequests
{
    [Request(RemoteEventName.tech_learn)]
    static TechnologyLevelupResultModel LearnTechnology(Turn turn, TechnologyLevelupRequestDto request)
    {
        // Null if there is no such technology.
        int level = turn.Account.GetTechnologyLevel(request.TechId) ?? throw new Refusal(Refusal.BadRequest);
        var steps = turn.Config.TechnologyTemplate.FindAll(step => step.Id == request.TechId);
        turn.Require(steps.Exists(step => step.Level > level), "error_tech_at_top");
        turn.Require(request.Level == level + 1, "error_tech_changed");
        var next = steps.First(step => step.Level == request.Level);
        turn.Require(next.Requirements);
        turn.Require(turn.Account.MeetsAny(next.RequirementsOr), "error_requirements");
        turn.SetPurpose(next.Id).Pay(next.Price);

        turn.Grant(ItemType.TECH.Of(next.Id, next.Level));
        var firstLevelRewards = turn.Content.Tables.ResearchSamples.GetValueOrDefault(next.Id, []);
        if (next.Level == 1)
            turn.GrantBeyondLimits(firstLevelRewards);
        turn.Publish(new TechnologyLearned(next.Id, next.Level));
        return new() { TechnologyId = next.Id };
    }

    /// <summary>
    /// Resets all technologies of one tab, without a refund. They stay in the list at level 0, because the client would
    /// keep the old level of a technology that is missing.
    /// </summary>
    [Request(RemoteEventName.tech_reset)]
    static void ResetTechnologies(Turn turn, SimpleStringDto request)
    {
        var tree = turn.Config.TechnologyScheme.FindAll(scheme => scheme.Tab == request.Data);
        turn.Require(tree.Count > 0);
        foreach (var scheme in tree)
            GetOrCreateTechnology(turn, scheme.Id).Level = 0;
        ApplyResearchModifiers(turn);
        turn.Refresh(RemoteEventName.player, RemoteEventName.craft_statistic_list);
    }

    /// <summary>The amount of the reward is the level of the technology.</summary>
    [GrantHandler(ItemType.TECH)]
    static void GrantTechnology(Turn turn, ShortItemDto reward)
    {
        if (!turn.Config.TechnologyTemplate.Exists(step => step.Id == reward.Id && step.Level == reward.Value))
            throw new ArgumentException($"The tables have no {reward.Id} at level {reward.Value}.");
        var technology = GetOrCreateTechnology(turn, reward.Id);
        technology.Level = Math.Max(technology.Level, (int)reward.Value);
        ApplyResearchModifiers(turn);
        turn.UpdateTradePrices();
        // The client only updates which recipes are open when it receives the numbers of crafts.
        turn.Refresh(RemoteEventName.player, RemoteEventName.craft_statistic_list);
    }

    /// <summary>Applies changes of the tables to known technologies, and grants recipes that are missing.</summary>
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        ApplyResearchModifiers(turn);
        foreach (var technology in turn.Account.Technologies.Where(technology => technology.Level > 0))
        {
            var firstLevelRewards = turn.Content.Tables.ResearchSamples.GetValueOrDefault(technology.Id, []);
            foreach (var reward in firstLevelRewards.Where(reward => reward.Type == ItemType.RECIPE))
            {
                if (!turn.Account.KnowsRecipe(reward.Id))
                    turn.Grant(reward);
            }
        }
    }

    static TechnologyDto GetOrCreateTechnology(Turn turn, string id)
    {
        var technologies = turn.Account.Technologies;
        var technology = technologies.Find(known => known.Id == id);
        if (technology == null)
        {
            technology = new() { Id = id };
            technologies.Add(technology);
        }
        return technology;
    }

    static void ApplyResearchModifiers(Turn turn)
    {
        // The label of a research modifier is the id of its technology. Each level adds the same modifier once more.
        var modifierIds =
            from technology in turn.Account.Technologies
            from effect in turn.Config.ModifierTemplates
            where effect.Label == technology.Id && ResearchRules.IsResearchModifier(effect.Id)
            from id in Enumerable.Repeat(effect.Id, technology.Level)
            select id;
        turn.SetPermanentModifiers(ResearchRules.IsResearchModifier, [.. modifierIds]);
        turn.RecalculateEfficiency();
    }
}

/// <summary>The player has learned a level of a technology.</summary>
public sealed record TechnologyLearned(string Id, int Level) : DomainEvent;

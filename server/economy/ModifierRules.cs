namespace Korvo.LocalServer;

using Korvo.Game.EconomicModifiers;

/// <summary>
/// Grants and ends economic modifiers. The client applies a modifier until it gets a list without it.
/// </summary>
public static class ModifierRules
{
    const int MaxEndedModifiers = 10;

    [View(RemoteEventName.player_modifiers)]
    static PlayerModifiersClientView GetModifiers(Turn turn) => new() { modifiers = turn.Account.Modifiers };

    [View(RemoteEventName.item_price_multipliers)]
    static Dictionary<string, int> GetPriceMultipliers(Turn turn) => turn.Account.PriceMultipliers;

    /// <summary>Replaces all permanent modifiers from one source by the wanted ones, if they are different.</summary>
    /// <param name="isManaged">Whether a template id belongs to this source.</param>
    public static void SetPermanentModifiers(this Turn turn, Func<string, bool> isManaged, List<string> templateIds)
    {
        var current = turn
            .Account.Modifiers.Where(modifier => isManaged(modifier.TemplateId))
            .Select(modifier => modifier.TemplateId);
        if (current.Order(StringComparer.Ordinal).SequenceEqual(templateIds.Order(StringComparer.Ordinal)))
            return;
        PublishModifiersChanged(turn);
        turn.Account.Modifiers.RemoveAll(modifier => isManaged(modifier.TemplateId));
        foreach (string id in templateIds)
            GrantModifier(turn, ItemType.MODIFIER.Of(id));
    }

    /// <summary>Sets the value of a permanent modifier. Adds it if it is missing, and removes it at 0.</summary>
    public static void SetPermanentModifier(this Turn turn, ModifierTemplateClientView template, double value)
    {
        var current = turn.Account.Modifiers.Find(modifier => modifier.TemplateId == template.Id);
        if ((current?.MathValue ?? 0) == value)
            return;
        PublishModifiersChanged(turn);
        if (current != null && value == 0)
            turn.Account.Modifiers.Remove(current);
        else
        {
            if (current == null)
                GrantModifier(turn, ItemType.MODIFIER.Of(template.Id));
            turn.Account.Modifiers.First(modifier => modifier.TemplateId == template.Id).MathValue = value;
        }
    }

    /// <summary>Gives the player a modifier. It is permanent if its template has no duration.</summary>
    [GrantHandler(ItemType.MODIFIER)]
    static void GrantModifier(Turn turn, ShortItemDto reward)
    {
        var template =
            turn.Config.GetModifierConfig(reward.Id)
            ?? throw new ArgumentException($"The tables have no modifier {reward.Id}.");
        turn.Require(reward.Value <= 100, Refusal.TooMuch);
        PublishModifiersChanged(turn);
        for (int i = 0; i < reward.Value; i++)
        {
            // Several equal boosts from the shop do not add up. Instead, each one extends the time.
            if (
                template is { Category: ModificatorCategory.boost, ActionDuration: > 0 }
                && turn.Account.Modifiers.Find(other => other.TemplateId == template.Id) is { } running
            )
            {
                running.EndTime += template.ActionDuration;
                turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(running.EndTime), OnModifierExpired, running.UUID);
                continue;
            }
            var modifier = new ModifierDto
            {
                UUID = turn.Account.CreateUid(),
                TemplateId = template.Id,
                MathValue = template.MathValue,
                StartTime = turn.UnixNow,
                EndTime = turn.UnixNow + template.ActionDuration,
            };
            turn.Account.Modifiers.Add(modifier);
            if (template.ActionDuration > 0)
                turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(modifier.EndTime), OnModifierExpired, modifier.UUID);
        }
    }

    [TimerHandler("modifier_ends")]
    static void OnModifierExpired(Turn turn, string uid)
    {
        PublishModifiersChanged(turn);
        var account = turn.Account;
        account.EndedModifiers.AddRange(account.Modifiers.Where(modifier => modifier.UUID == uid));
        account.EndedModifiers.RemoveRange(0, Math.Max(0, account.EndedModifiers.Count - MaxEndedModifiers));
        account.Modifiers.RemoveAll(modifier => modifier.UUID == uid);
    }

    [EventHandler]
    static void OnClockCorrected(Turn turn, ClockCorrected clock)
    {
        PublishModifiersChanged(turn);
        var account = turn.Account;
        foreach (var modifier in account.Modifiers.Concat(account.EndedModifiers).ToList())
        {
            long seconds = clock.GetExtraSeconds(turn, modifier.StartTime, modifier.EndTime);
            if (seconds == 0 || modifier.StartTime == modifier.EndTime)
                continue;
            modifier.StartTime += seconds;
            modifier.EndTime += seconds;
            if (account.EndedModifiers.Remove(modifier))
                account.Modifiers.Add(modifier);
            turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(modifier.EndTime), OnModifierExpired, modifier.UUID);
        }
    }

    static void PublishModifiersChanged(Turn turn)
    {
        turn.Publish(new ModifiersChanged(turn.Account.CurrentModifiers));
        turn.Refresh(RemoteEventName.player_modifiers);
    }
}

/// <param name="Before">The previous modifiers, to calculate the progress until now.</param>
public sealed record ModifiersChanged(IModifiers Before) : DomainEvent;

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
        var currentIds = turn
            .Account.Modifiers.Where(modifier => isManaged(modifier.TemplateId))
            .Select(modifier => modifier.TemplateId);
        bool isUnchanged = currentIds
            .Order(StringComparer.Ordinal)
            .SequenceEqual(templateIds.Order(StringComparer.Ordinal));
        if (isUnchanged)
            return;

        var modifiersBefore = turn.Account.CurrentModifiers;
        turn.Account.Modifiers.RemoveAll(modifier => isManaged(modifier.TemplateId));
        PublishModifiersChanged(turn, modifiersBefore);
        foreach (string id in templateIds)
            GrantModifier(turn, ItemType.MODIFIER.Of(id));
    }

    /// <summary>Sets the value of a permanent modifier. Adds it if it is missing, and removes it at 0.</summary>
    public static void SetPermanentModifier(this Turn turn, ModifierTemplateClientView template, double value)
    {
        var current = turn.Account.Modifiers.Find(modifier => modifier.TemplateId == template.Id);
        double currentValue = current?.MathValue ?? 0;
        if (currentValue == value)
            return;

        var modifiersBefore = turn.Account.CurrentModifiers;
        if (current == null)
        {
            GrantModifier(turn, ItemType.MODIFIER.Of(template.Id));
            current = turn.Account.Modifiers.First(modifier => modifier.TemplateId == template.Id);
        }
        current.MathValue = value; // instead of the template's value
        if (value == 0)
            turn.Account.Modifiers.Remove(current);
        PublishModifiersChanged(turn, modifiersBefore);
    }

    /// <summary>Gives the player a modifier. It is permanent if its template has no duration.</summary>
    [GrantHandler(ItemType.MODIFIER)]
    static void GrantModifier(Turn turn, ShortItemDto reward)
    {
        var template =
            turn.Config.GetModifierConfig(reward.Id)
            ?? throw new ArgumentException($"The tables have no modifier {reward.Id}.");
        turn.Require(reward.Value <= 100, Refusal.TooMuch);
        bool isTemporary = template.ActionDuration > 0;

        var modifiersBefore = turn.Account.CurrentModifiers;
        for (int i = 0; i < reward.Value; i++)
        {
            // Several equal boosts from the shop do not add up. Instead, each one extends the time.
            bool canExtend = isTemporary && template.Category == ModificatorCategory.boost;
            var running = canExtend ? turn.Account.Modifiers.Find(other => other.TemplateId == template.Id) : null;
            if (running != null)
            {
                running.EndTime += template.ActionDuration;
                ScheduleEnd(turn, running);
                continue;
            }

            var modifier = new ModifierDto
            {
                UUID = turn.Account.CreateUid(),
                TemplateId = template.Id,
                MathValue = template.MathValue,
                StartTime = turn.UnixNow,
                EndTime = turn.UnixNow + template.ActionDuration, // equal to the start if it is permanent
            };
            turn.Account.Modifiers.Add(modifier);
            if (isTemporary)
                ScheduleEnd(turn, modifier);
        }
        PublishModifiersChanged(turn, modifiersBefore);
    }

    /// <summary>Sets the timer for the end of a modifier, or moves it to the new time.</summary>
    static void ScheduleEnd(Turn turn, ModifierDto modifier) =>
        turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(modifier.EndTime), OnModifierExpired, modifier.UUID);

    [TimerHandler("modifier_ends")]
    static void OnModifierExpired(Turn turn, string uid)
    {
        var account = turn.Account;
        var modifiersBefore = account.CurrentModifiers;
        // The last modifiers that have ended are kept, because OnClockCorrected can reactivate them.
        account.EndedModifiers.AddRange(account.Modifiers.Where(modifier => modifier.UUID == uid));
        account.EndedModifiers.RemoveRange(0, Math.Max(0, account.EndedModifiers.Count - MaxEndedModifiers));
        account.Modifiers.RemoveAll(modifier => modifier.UUID == uid);
        PublishModifiersChanged(turn, modifiersBefore);
    }

    /// <summary>Moves the modifiers later by the time that has passed only by the wrong clock.</summary>
    [EventHandler]
    static void OnClockCorrected(Turn turn, ClockCorrected clock)
    {
        var account = turn.Account;
        var modifiersBefore = account.CurrentModifiers;
        foreach (var modifier in account.Modifiers.Concat(account.EndedModifiers).ToList())
        {
            long lostSeconds = clock.GetLostSeconds(turn, modifier.StartTime, modifier.EndTime);
            bool isPermanent = modifier.StartTime == modifier.EndTime;
            if (lostSeconds == 0 || isPermanent)
                continue;

            modifier.StartTime += lostSeconds;
            modifier.EndTime += lostSeconds;
            // The new end is always in the future, so a modifier that has ended becomes active again.
            if (account.EndedModifiers.Remove(modifier))
                account.Modifiers.Add(modifier);
            ScheduleEnd(turn, modifier);
        }
        PublishModifiersChanged(turn, modifiersBefore);
    }

    static void PublishModifiersChanged(Turn turn, IModifiers modifiersBefore)
    {
        turn.Publish(new ModifiersChanged(modifiersBefore));
        turn.Refresh(RemoteEventName.player_modifiers);
    }
}

/// <param name="Before">The previous modifiers, to calculate the progress until now.</param>
public sealed record ModifiersChanged(IModifiers Before) : DomainEvent;

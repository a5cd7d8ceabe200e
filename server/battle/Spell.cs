namespace Korvo.LocalServer;

/// <summary>A spell that a player takes into a battle, in one slot of his deck.</summary>
/// <param name="Fighter">A fighter that stands for the spell. It has the spell's effects, damage and healing.</param>
/// <param name="Rest">The cooldown of the slot after a cast, in steps of a fight.</param>
public sealed record Spell(string Id, int Slot, int Count, float Radius, int Rest, Fighter Fighter)
{
    static readonly FightingStyle MagicStyle = new() { IsMagic = true };

    public bool OnlyHeals =>
        Fighter.Effects.TrueForAll(effect => effect.Does is EffectKind.Heal or EffectKind.Restore or EffectKind.Mend);

    public static Spell Create(GameContent content, SpellSlotDto slot, long count)
    {
        var template = content.Config.GetSpellConfig(slot.SpellId);
        return new(
            template.Id,
            slot.Pos,
            (int)Math.Min(count, int.MaxValue),
            template.Radius,
            (int)(template.Cooldown * Fight.StepsPerSecond),
            new()
            {
                Id = "",
                Skill = template.VisualId,
                Style = MagicStyle,
                Health = 1,
                Effects = content.Tables.Battle.Spells.GetValueOrDefault(template.Id, []),
                DamageMin = GetValue("btl_damage_min"),
                DamageMax = GetValue("btl_damage_max"),
                Healing = GetValue("btl_heal"),
                Piercing = 1, // spells ignore armour, so that the numbers on their cards are true
            }
        );

        float GetValue(string id) =>
            template.Characteristics.Find(characteristic => characteristic.Id == id)?.Value ?? 0;
    }
}

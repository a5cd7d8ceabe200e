namespace Korvo.LocalServer;

/// <summary>A spell as a player takes it into a battle, in one slot of his deck.</summary>
/// <param name="Force">Its effects, and the damage or healing that they are counted in.</param>
/// <param name="Rest">Steps of the fight until the slot can be used again.</param>
public sealed record Spell(string Id, int Slot, int Count, float Radius, int Rest, Fighter Force)
{
    static readonly FightingStyle Magic = new() { IsMagic = true };

    public bool OnlyHeals => Force.Effects.TrueForAll(effect => effect.Does is Deed.Heal or Deed.Restore or Deed.Mend);

    public static Spell Of(GameContent content, SpellSlotDto slot, long count)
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
                Style = Magic,
                Health = 1,
                Effects = content.Rules.Battle.Spells.GetValueOrDefault(template.Id, []),
                DamageMin = Value("btl_damage_min"),
                DamageMax = Value("btl_damage_max"),
                Healing = Value("btl_heal"),
                Piercing = 1, // armour does not help against magic, so the numbers on its card are true
            }
        );

        float Value(string id) => template.Characteristics.Find(characteristic => characteristic.Id == id)?.Value ?? 0;
    }
}

namespace Korvo.Battle;

[Unused]
public interface ISpellsModel
{
    void UpdateCooldown(string spellId, float cooldown);
}

// The cooldowns of spells. Nothing uses this yet, because the cards of the spells have their own.
public sealed partial class SpellsModel : ISpellsModel
{
    readonly List<Spell> _spells = [];

    [Unused]
    public IReadOnlyList<Spell> Spells => _spells;

    [Unused]
    public void UpdateCooldown(string spellId, float cooldown)
    {
        if (_spells.Find(spell => spell.Id == spellId) is not { } spell)
            return;
        spell.Cooldown = cooldown;
        spell.CooldownPercent.Value = cooldown / Math.Max(spell.MaxCooldown, 1);
    }
}

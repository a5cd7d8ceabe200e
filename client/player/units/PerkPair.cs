namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings;

/// <summary>The hero's current perk from a gear slot, and the perk with the previewed gear.</summary>
public sealed class PerkPair(SpecialReactiveProperty<UISettings> uiSettings)
{
    public ArtifactSlot Slot;
    public PerkDto OriginalPerk;
    public PerkDto NewPerk;
    public RuneEffectivenessType RuneEffectiveness;
    public bool IsEnchantIneffective;

    public PerkPair Self => this;
    public string SourceName => uiSettings.Value.GetPerkSourceName(Slot) is { Length: > 0 } key ? key.Translate() : "";

    /// <summary>A text key.</summary>
    public string Description => (NewPerk ?? OriginalPerk)?.Description;

    public sealed class Factory : Factory<PerkPair>;
}

namespace Korvo.Settings;

using Korvo.Game.DTO;

/// <summary>What a perk that comes from this slot is said to come from.</summary>
public sealed class AbilitySourceData
{
    public ArtifactSlot Slot;
    public string LocalizationKey;
}

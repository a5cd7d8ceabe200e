namespace Korvo.Settings;

using Korvo.Game.DTO;

/// <summary>The text that describes the source of a perk, by the item slot that provides it.</summary>
public sealed class AbilitySourceData
{
    public ArtifactSlot Slot;
    public string LocalizationKey;
}

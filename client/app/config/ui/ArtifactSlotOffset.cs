namespace Korvo.Settings;

using System.Numerics;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Where one slot of equipment stands on the hero screen, and from which rarity on it is open.</summary>
public sealed class ArtifactSlotOffset
{
    [Unused]
    public ArtifactSlot ArtifactSlotType;
    public Vector2 Offset;

    [Unused]
    public Vector2 CustomizeButtonOffset;

    [Unused]
    public Rarity UnlokRarity;
}

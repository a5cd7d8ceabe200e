namespace Korvo.Settings;

using System.Numerics;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The position of an item slot on the hero screen, and the rarity that unlocks it.</summary>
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

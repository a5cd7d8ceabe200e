namespace Korvo.Tutorial;

using Korvo.Game.DTO;

/// <summary>An item that a hero must wear, and its slot.</summary>
public sealed record TargetGearData(ArtifactSlot ArtifactSlot, string ItemBaseId);

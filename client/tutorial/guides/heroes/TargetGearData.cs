namespace Korvo.Tutorial;

using Korvo.Game.DTO;

/// <summary>One of the pieces that a hero is to wear.</summary>
public sealed record TargetGearData(ArtifactSlot ArtifactSlot, string ItemBaseId);

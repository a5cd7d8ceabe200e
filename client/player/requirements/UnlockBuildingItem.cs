namespace Korvo.Game.DTO;

/// <summary>A building that can now be built or improved.</summary>
public sealed class UnlockBuildingItem(UnlockContentDto unlockContentDto) : BaseUnlockContentItem(unlockContentDto);

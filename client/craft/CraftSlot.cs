namespace Korvo.Game.Craft;

using Korvo.Game.DTO;

/// <summary>One running craft.</summary>
public sealed class CraftSlot(CraftDto craftProgressData, CraftStorage craftStorage)
{
    public CraftDto CraftProgressData => craftProgressData;
    public string CraftUid => craftProgressData.Uid;

    /// <summary>How long so much work takes here.</summary>
    public float ProgressToSeconds(float remainingProgress) =>
        remainingProgress * 3600 / (float)(craftStorage.CreateCraftItem(craftProgressData.CraftId)?.GetSpeed() ?? 0);
}

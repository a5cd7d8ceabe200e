namespace Korvo.Game.Craft;

using Korvo.Game.DTO;

/// <summary>One running craft.</summary>
public sealed class CraftSlot(CraftDto craftProgressData)
{
    public CraftDto CraftProgressData => craftProgressData;
    public string CraftUid => craftProgressData.Uid;
}

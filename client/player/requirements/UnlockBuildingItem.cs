namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Settings.Content;

/// <summary>A building that can now be built or upgraded.</summary>
/// <param name="look">Null if the building is missing in the config.</param>
public sealed class UnlockBuildingItem(UnlockContentDto unlockContentDto, BuildingConfig look)
    : BaseUnlockContentItem(unlockContentDto)
{
    public override string Name => look?.NameKey.Translate();
    public override string Description => look?.DescKey.Translate();
}

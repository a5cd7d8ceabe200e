namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Settings.Content;

/// <summary>A building that can now be built or improved.</summary>
/// <param name="look">Null for one that the tables do not know.</param>
public sealed class UnlockBuildingItem(UnlockContentDto unlockContentDto, BuildingConfig look)
    : BaseUnlockContentItem(unlockContentDto)
{
    public override string Name => look?.NameKey.Translate();
    public override string Description => look?.DescKey.Translate();
}

namespace Korvo.Tutorial;

using Korvo.Game.DTO;

/// <summary>Armour and helmet of the middle weight for one hero.</summary>
public sealed class CheckGearForConrad : CheckGearTutorial
{
    protected override string _unitTemplate => "hero_5";
    protected override List<TargetGearData> _targetItems { get; } =
    [new(ArtifactSlot.BODY, "chr_body_medium_02"), new(ArtifactSlot.HEAD, "chr_helms_medium_02")];
}

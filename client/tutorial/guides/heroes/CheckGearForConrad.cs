namespace Korvo.Tutorial;

using Korvo.Game.DTO;

/// <summary>Completes its quest when this hero wears medium armour and a medium helmet.</summary>
public sealed class CheckGearForConrad : CheckGearTutorial
{
    protected override string _unitTemplate => "hero_5";
    protected override List<TargetGearData> _targetItems { get; } =
    [new(ArtifactSlot.BODY, "chr_body_medium_02"), new(ArtifactSlot.HEAD, "chr_helms_medium_02")];
}

namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Presentation;

/// <summary>Scrolls the town to the citizen, building or camera pivot with this name.</summary>
public sealed class ScrollToBuildingUnit : TutorialUnit
{
    ValueInput<string> BuildingType;
    CameraDirectorCity _cameraDirectorCity;

    [Inject]
    void Construct(CameraDirectorCity cameraDirectorCity) => _cameraDirectorCity = cameraDirectorCity;

    protected override void Definition()
    {
        base.Definition();
        BuildingType = ValueInput(nameof(BuildingType), "");
    }

    protected override void InnerAction() => _cameraDirectorCity.ScrollCameraToTargetId(_flow.GetValue(BuildingType));
}

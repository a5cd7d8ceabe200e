namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.GameInput.Raycast;
using Korvo.Settings;
using Korvo.UI;

/// <summary>The scene behind the hero screens. Its camera moves around the hero and to each item slot.</summary>
public sealed class ProfileSceneController : Component
{
    [Authored]
    Transform _heroPlace;

    [Authored]
    ObjectRotator _cameraRotator;

    [Authored]
    FlagLoaderComponent _flagModel;

    [Authored]
    Transform _cameraParentTransform;

    [Authored]
    Transform _cameraTransform;

    [Authored]
    Transform _transformForCustomization;

    /// <summary>Moves the camera slightly while no slot is selected.</summary>
    [Authored]
    Animator _cameraAnimator;

    [Authored]
    Vector3 _defaultCameraPosition;
    Sequence _sequence;
    float _animationTime = 0.35f;
    SpecialReactiveProperty<CameraSettings> _cameraSettings;

    [Inject]
    void Construct(SpecialReactiveProperty<CameraSettings> cameraSettings) => _cameraSettings = cameraSettings;

    public Transform HeroPlace => _heroPlace;

    public void SetHeroRotationToDefault(bool animated) => _cameraRotator.GoDefaultRotation(animated);

    public void SetHeroRotation(MouseMoveData moveData, bool inside) => _cameraRotator.SetRotation(moveData, inside);

    /// <param name="value">The rarity that the flag shows.</param>
    public void UpdateFlag(object value) => _flagModel.SetOutput(value);

    /// <summary>Turns the camera, and moves it to an item slot or, for Unknown, back to the view of the hero.</summary>
    public void SetCameraRotationY(float yAngle, bool instant, ArtifactSlot slot)
    {
        bool isSlotSelected = slot != ArtifactSlot.Unknown;
        _cameraAnimator.Enabled = !isSlotSelected;

        var view = _cameraSettings.Value?.GetSlotData(slot);
        var angles = _cameraTransform.LocalEuler with { Y = yAngle };
        if (instant)
        {
            _cameraTransform.LocalEuler = angles;
            if (view != null)
            {
                _cameraParentTransform.LocalEuler = view.CameraParentAngle;
                _transformForCustomization.LocalPosition = view.Position;
            }
            return;
        }

        _sequence?.Kill();
        _sequence = new Sequence()
            .OwnedBy(this)
            .OnEnd(() => _sequence = null)
            .Insert(0, _cameraTransform.RotateTo(angles, _animationTime, Ease.OutSine))
            .Insert(0, _cameraTransform.MoveLocalTo(_defaultCameraPosition, _animationTime, Ease.OutSine));
        if (view == null)
            return;
        _sequence
            .Insert(0, _cameraParentTransform.RotateTo(view.CameraParentAngle, _animationTime, Ease.OutSine))
            .Insert(0, _transformForCustomization.MoveLocalTo(view.Position, _animationTime, Ease.OutSine));
    }
}

/*
 * Reads a point, an easing and a duration from the script's flow and hands them to the camera
 * director. The callback that goes with them raises TutorialCameraMoveEndSignal through the
 * messenger, which is how other code learns that the move has ended.
 */
namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Presentation;

/// <summary>Moves the camera to a named point. <see cref="CameraMoveEndTrigger"/> waits until it arrives.</summary>
public sealed class MoveCameraUnit : TutorialUnit
{
    ValueInput<CameraPointType> Point;
    ValueInput<Ease> Ease;
    ValueInput<float> Time;
    CameraDirector _cameraDirector;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(CameraDirector cameraDirector, GameMessenger gameMessenger)
    {
        _cameraDirector = cameraDirector;
        _gameMessenger = gameMessenger;
    }

    protected override void Definition()
    {
        base.Definition();
        Point = ValueInput(nameof(Point), CameraPointType.CityLeft);
        // In this class the field Ease hides the enum of the same name, so the enum has to be
        // written in full.
        Ease = ValueInput(nameof(Ease), Korvo.Engine.Ease.Linear);
        Time = ValueInput(nameof(Time), 1f);
    }

    protected override void InnerAction()
    {
        _cameraDirector.MoveToPosition(
            _flow.GetValue(Point),
            _ => _gameMessenger.RaiseEvent<TutorialCameraMoveEndSignal>(null),
            isCanInterrupt: false,
            _flow.GetValue(Time),
            _flow.GetValue(Ease),
            houseWidgetIsVisibly: true
        );
    }
}

/*
 * Compares each BattlePrepareTimeChange with the length of the camera's move. The first signal
 * whose time is no longer than that ends the subscription and starts the move, so an instance
 * moves the camera once.
 */
namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Presentation;

/// <summary>Starts the camera's move early enough to reach the fight when the preparation time ends.</summary>
public sealed class BattleCameraController : IDisposable
{
    const string PREPARE_ANIMATION_NAME = "UnknownName";

    readonly CameraDirector _cameraDirector;
    readonly IDisposable _subscription;

    public BattleCameraController(CameraDirector cameraDirector, BattleMessenger battleMessenger)
    {
        _cameraDirector = cameraDirector;
        _subscription = battleMessenger.Subscribe<BattlePrepareTimeChange>(OnTimeChanged);
    }

    public void Dispose() => _subscription.Dispose();

    void OnTimeChanged(BattlePrepareTimeChange signal)
    {
        var clip = _cameraDirector.GetPoint(CameraPointType.BattlePrepare).GetClip(PREPARE_ANIMATION_NAME);
        // Without a clip, the plain move sets the limit: with a MoveTime of 2, a signal of 2.5 is
        // ignored and one of 2 starts the move.
        float duration = clip?.Length ?? _cameraDirector.GetPoint(CameraPointType.Battle).MoveTime;
        if (signal.Time > duration)
            return;

        // Unsubscribes first, because later signals with even less time would start the move
        // again.
        Dispose();
        if (clip == null)
            _cameraDirector.MoveToPosition(CameraPointType.Battle);
        else
            _cameraDirector.PlayAnimation(clip, () => _cameraDirector.SetCameraToPosition(CameraPointType.Battle));
    }
}

/*
 * Places the camera and poses the model once the shared animator controller has loaded. The next
 * stage starts only through the callback, so each path must end in calling it once.
 */
namespace Korvo.UnitAvatarMaking;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Sets the position of the camera and the pose of the model.</summary>
public sealed class PhotoPoser(ResourceTask<AnimatorController> poserController, List<Transform> cameraTransforms)
{
    public void SetUnitPose(PhotoRequest request, Action onUnitPosed)
    {
        if (!request.Visual || cameraTransforms.Count == 0)
        {
            // If the model is gone, the studio's check before the next stage fails the request.
            onUnitPosed();
            return;
        }
        if (!poserController.Handle.IsDone)
        {
            // Starts again from the top, because the model may be destroyed while the controller
            // loads.
            poserController.OnLoadComplete += _ => SetUnitPose(request, onUnitPosed);
            return;
        }

        var preset = request.PhotoSettings;
        var place = preset.ModelPositionData;
        var cameraParent = cameraTransforms[0];
        cameraParent.LocalPosition = place.ParentPosition;
        cameraParent.LocalEuler = place.ParentRotation;
        // The first transform is the camera's parent and the second holds the camera; with only
        // one, the field of view stays as it is.
        if (cameraTransforms.Count > 1)
        {
            var cameraHolder = cameraTransforms[1];
            cameraHolder.LocalPosition = place.Position;
            cameraHolder.LocalEuler = place.Rotation;
            cameraHolder.GetComponent<Camera>()?.Fov = preset.FoV;
        }

        Pose(request.Visual, preset.GetPose(request.AnimatorOverride));
        Clock.NextFrame(onUnitPosed); // The pose must be in place before the camera renders.
    }

    void Pose(SceneObject model, string state)
    {
        // A model without an animator is photographed in the pose it has.
        if (model.GetComponent<Animator>() is not { } animator)
            return;
        SpecialAvatar.ApplyTo(model);
        animator.Controller = poserController.Handle.Result;
        if (!string.IsNullOrEmpty(state))
            animator.Play(state);
        animator.Advance(0);
    }
}

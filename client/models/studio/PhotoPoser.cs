namespace Korvo.UnitAvatarMaking;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Sets the position of the camera and the pose of the model.</summary>
public sealed class PhotoPoser(ResourceTask<AnimatorController> poserController, List<Transform> cameraTransforms)
{
    public void SetUnitPose(PhotoRequest request, Action onUnitPosed)
    {
        if (!request.Visual || cameraTransforms is not [var parent, .. var others])
        {
            onUnitPosed();
        }
        else if (!poserController.Handle.IsDone)
        {
            poserController.OnLoadComplete += _ => SetUnitPose(request, onUnitPosed);
        }
        else
        {
            var preset = request.PhotoSettings;
            var place = request.PhotoSettings.ModelPositionData;
            parent.LocalPosition = place.ParentPosition;
            parent.LocalEuler = place.ParentRotation;
            if (others is [var holder, ..])
            {
                holder.LocalPosition = place.Position;
                holder.LocalEuler = place.Rotation;
                holder.GetComponent<Camera>()?.Fov = preset.FoV;
            }
            Pose(request.Visual, preset.GetPose(request.AnimatorOverride));
            Clock.NextFrame(onUnitPosed);
        }
    }

    void Pose(SceneObject model, string state)
    {
        if (model.GetComponent<Animator>() is not { } animator)
            return;
        SpecialAvatar.ApplyTo(model);
        animator.Controller = poserController.Handle.Result;
        if (!string.IsNullOrEmpty(state))
            animator.Play(state);
        animator.Advance(0);
    }
}

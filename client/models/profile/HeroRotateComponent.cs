/*
 * Receives pointer moves from the RaycastController, checks whether they are in the hero's area,
 * and passes them to the ProfileSceneController.
 */
namespace Korvo.Game.Controllers;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>The area of a screen in which the player can drag to rotate the hero.</summary>
public sealed class HeroRotateComponent : Component
{
    [Authored]
    RectTransform _heroRotateRect;
    ProfileSceneController _profileSceneController;
    RaycastController _raycastController;

    [Inject]
    void Construct(ProfileSceneController profileSceneController, RaycastController raycastController)
    {
        _profileSceneController = profileSceneController;
        _raycastController = raycastController;
        raycastController.OnMove += Moved;
    }

    /// <summary>
    /// The controller is null if the object is let go before Construct has run.
    /// </summary>
    protected override void LetGo() => _raycastController?.OnMove -= Moved;

    void Moved(MouseMoveData move)
    {
        if (!Object.ActiveInHierarchy)
            return;
        var point = _heroRotateRect.ToLocal(UiSpace.ToWorld(move.CurrentPosition));
        bool isInside =
            move.RaycastObj?.transform == Transform && _heroRotateRect.LocalRect.Contains(new(point.X, point.Y));
        // Moves outside the area are passed on too, because a drag that started inside continues
        // and can end there.
        _profileSceneController.SetHeroRotation(move, isInside);
    }
}

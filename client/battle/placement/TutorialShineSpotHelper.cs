/*
 * Switches a spot object on and off with the events of the ghost unit found among its parents.
 */
namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Lights the ground under the hero that the tutorial highlights.</summary>
public sealed class TutorialShineSpotHelper : Component
{
    [Authored("spot")]
    SceneObject _spot;

    protected override void Started()
    {
        if (Object.GetComponentInParent<GhostUnit>() is not { } ghost)
        {
            VantorLog.LogError(LogCategory.BATTLE, "Cannot find ghost unit", new() { EngineContext = this });
            return;
        }
        // Until the first of these events, the spot keeps the state it was authored with.
        ghost.OnSetGhostActive += _ => _spot.SetActive(true);
        ghost.OnUnsetGhostActive += _ => _spot.SetActive(false);
    }
}

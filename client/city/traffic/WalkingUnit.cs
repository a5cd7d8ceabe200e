/*
 * Ties one walker's scene object, place in the street network and model together, so that a speed
 * change or removal reaches the parts concerned in one call.
 */
namespace Korvo.CityTraffic;

using Korvo.CityTraffic.Graph;
using Korvo.Engine;

/// <summary>A unit that walks in the streets, with its position and its model.</summary>
public sealed class WalkingUnit(
    UnitCreateInfo info,
    SceneObject root,
    UnitOnGraph unitOnGraph,
    ModelController modelController
)
{
    public WalkingUnitType Type => info.Type;
    public string UnitId => info.UnitId;
    public bool IgnoreQualitySettings => info.IgnoreQualitySettings;
    public bool IsCourier => info.IsCourier;
    public SceneObject Root => root;
    public UnitOnGraph UnitOnGraph => unitOnGraph;
    public ModelController ModelController => modelController;
    public bool IsDestroyed { get; private set; }

    public void Show(bool value) => root.OrNull()?.SetActive(value);

    public void SetSpeedMultiplier(float value)
    {
        unitOnGraph.SpeedMultiplier = value;
        modelController.SetSpeed(value);
    }

    public void Destroy()
    {
        if (IsDestroyed)
            return;

        Clock.After(1, root.Destroy, owner: root);
        // UnitOnGraph releases the old edge whenever it locks a new one, so an obstacle unit holds
        // only the nodes of NextEdge. Without this, they would still count as locked for other
        // units after this one is gone.
        unitOnGraph.LockNodes(unitOnGraph.NextEdge, isLocked: false);
        modelController.Destroy();
        IsDestroyed = true;
    }
}

namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.SceneManagment;

/// <summary>Fires when the town is ready, or immediately if it already is.</summary>
public sealed class WaitForCitySceneReady : SignalTrigger<CitySceneReadySignal>
{
    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        if (SceneObject.FindActiveComponents<CitySceneLoadCompleted>().Any(town => town.IsReady))
            Fire();
    }
}

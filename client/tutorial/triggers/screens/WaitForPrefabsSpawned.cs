/*
 * Finds an IPrefabSpawner on the script's object in Initial, and fires at its OnCompleteUpdate. If
 * everything is loaded on entry, OnEnter fires without waiting for that event, unless
 * ForceWaitForUpdate is set.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;

/// <summary>Fires when all elements of a list have been loaded.</summary>
[Unused]
public sealed class WaitForPrefabsSpawned : TutorialTrigger
{
    ValueInput<SceneObject> PrefabSpawner;
    /// <summary>
    /// Set this if the list may still show old elements: the trigger then waits for the next update
    /// even when IsAllLoaded is true.
    /// </summary>
    ValueInput<bool> ForceWaitForUpdate;
    IPrefabSpawner _prefabSpawner;

    protected override void Definition()
    {
        base.Definition();
        PrefabSpawner = ValueInput<SceneObject>(nameof(PrefabSpawner));
        ForceWaitForUpdate = ValueInput(nameof(ForceWaitForUpdate), false);
    }

    /// <summary>
    /// If the object or its component is missing, this logs which one, and _prefabSpawner stays
    /// null, so the other methods skip their work.
    /// </summary>
    protected override void Initial(Flow flow)
    {
        base.Initial(flow);
        var spawnerObject = flow.GetValue(PrefabSpawner).OrNull();
        _prefabSpawner = spawnerObject?.GetComponent<IPrefabSpawner>();
        if (spawnerObject == null)
            VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Prefab spawner is null");
        else if (_prefabSpawner == null)
            VantorLog.LogError(
                LogCategory.TUTORIAL,
                $"Tutor {flow.Runner.Name} Object {spawnerObject.Name} doesn't have IPrefabSpawner component"
            );
    }

    protected override void Subscribe()
    {
        if (_prefabSpawner != null)
            _prefabSpawner.OnCompleteUpdate += Fire;
    }

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        // The pattern is also false for a missing spawner.
        if (!flow.GetValue(ForceWaitForUpdate) && _prefabSpawner is { IsAllLoaded: true })
            Fire();
    }

    protected override void Unsubscribe()
    {
        if (_prefabSpawner != null)
            _prefabSpawner.OnCompleteUpdate -= Fire;
    }
}

namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.BattleUnit;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>A model that is loaded before its unit appears.</summary>
public sealed class PreloadUnitData
{
    /// <summary>The visual id of the unit.</summary>
    public string UnitId;

    /// <summary>The body; null until the pool has provided one.</summary>
    public SceneObject DummyObject;

    public IBattleUnit ServerUnit;
    public DummyLoader ModelLoader;

    /// <summary>
    /// A model that has loaded first waits for the ghosts, and is marked as loaded only when they are ready.
    /// </summary>
    public bool IsLoaded,
        IsWaitForGhosts;

    /// <summary>Whether a unit on the field uses the model.</summary>
    public bool IsAwaited;

    /// <summary>True a moment after the unit has appeared on the field.</summary>
    public bool IsUsed;

    public Action<SceneObject> OnDummyLoaded;
    public Action OnLoaded;
}

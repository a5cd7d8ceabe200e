namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.BattleUnit;
using Korvo.Engine;
using Korvo.Game.Controllers;

public enum PreloadState
{
    Loading,

    /// <summary>The model has loaded, but is reported as loaded only when the ghosts exist.</summary>
    WaitingForGhosts,
    Loaded,

    /// <summary>Its unit has been on the field for a moment.</summary>
    Used,
}

/// <summary>A model that is loaded before its unit appears.</summary>
public sealed class PreloadUnitData
{
    /// <summary>The visual id of the unit.</summary>
    public string UnitId;

    /// <summary>The body; null until the pool has provided one.</summary>
    public SceneObject DummyObject;

    public IBattleUnit ServerUnit;
    public DummyLoader ModelLoader;

    public PreloadState State;

    /// <summary>Whether the model belongs to a unit on the field, perhaps before it has loaded.</summary>
    public bool IsAwaited;

    public Action<SceneObject> OnDummyLoaded;
    public Action OnLoaded;

    public bool IsWaitForGhosts => State == PreloadState.WaitingForGhosts;
    public bool IsLoaded => State >= PreloadState.Loaded;
    public bool IsUsed => State == PreloadState.Used;
}

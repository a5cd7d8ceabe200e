namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.BattleUnit;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>A model that is loaded before its fighter appears.</summary>
public sealed class PreloadUnitData
{
    /// <summary>The id of the look.</summary>
    public string UnitId;

    /// <summary>Null until the pool has given one.</summary>
    public SceneObject DummyObject;

    public IBattleUnit ServerUnit;
    public DummyLoader ModelLoader;

    /// <summary>A model counts as loaded only when the ghosts are ready too.</summary>
    public bool IsLoaded,
        IsWaitForGhosts;

    /// <summary>A fighter has claimed it.</summary>
    public bool IsAwaited;

    /// <summary>The fighter has stood on the field for a moment.</summary>
    public bool IsUsed;

    public Action<SceneObject> OnDummyLoaded;
    public Action OnLoaded;
}

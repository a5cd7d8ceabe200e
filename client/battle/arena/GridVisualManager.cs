namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Loads the board for a round, and releases the board of the previous round.</summary>
public sealed class GridVisualManager : Component
{
    const string GridAddress = "BattleGrid";

    /// <summary>
    /// The boards that are loading or loaded, by the transform that marks their position in the arena.
    /// </summary>
    readonly Dictionary<Transform, ResourceTask<SceneObject>> _grids = [];

    public SpecialReactiveProperty<GridArenaBattle> CurrentGrid { get; } = new();

    public void CreateGrid(Transform gridTransform, Vector3 position, Action<GridArenaBattle> onComplete)
    {
        if (!_grids.TryGetValue(gridTransform, out var task))
        {
            task = ResourceManager.Instance.Instantiate(GridAddress, new(position, Quaternion.Identity, Transform));
            _grids[gridTransform] = task;
        }

        if (GetArena(task) is { } current)
            current.WhenReady(() => onComplete?.Invoke(current)); // It is already the CurrentGrid.
        else
            task.OnLoadComplete += OnLoaded;

        void OnLoaded(ResourceTask<SceneObject> loaded)
        {
            // Another board may have loaded first, and then released this one.
            bool isReleased = _grids.GetValueOrDefault(gridTransform) != loaded;
            if (isReleased || GetArena(loaded) is not { } arena)
                return;

            CurrentGrid.Value = arena;
            arena.WhenReady(() => onComplete?.Invoke(arena));
            ReleaseAllExcept(gridTransform);
        }
    }

    protected override void Destroyed() => ReleaseAllExcept(exception: null);

    static GridArenaBattle GetArena(ResourceTask<SceneObject> task) =>
        task.Handle.IsValid() && task.Handle.Status == ContentStatus.Succeeded
            ? task.Handle.Result.OrNull()?.GetComponent<GridArenaBattle>()
            : null;

    /// <summary>Releases all boards except for the one of this transform.</summary>
    void ReleaseAllExcept(Transform exception)
    {
        foreach (var (anchor, task) in _grids.ToArray())
            if (!ReferenceEquals(anchor, exception) && _grids.Remove(anchor))
                task.Release();
    }
}

namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Loads the board on which a round is fought, and releases the one of the previous round.</summary>
public sealed class GridVisualManager : Component
{
    const string GridAddress = "BattleGrid";

    /// <summary>The grids, by the anchors that they stand on.</summary>
    readonly Dictionary<Transform, ResourceTask<SceneObject>> _grids = [];

    public SpecialReactiveProperty<GridArenaBattle> CurrentGrid { get; } = new();

    public void CreateGrid(Transform gridTransform, Vector3 position, Action<GridArenaBattle> onComplete)
    {
        if (!_grids.TryGetValue(gridTransform, out var task))
        {
            task = ResourceManager.Instance.Instantiate(GridAddress, new(position, Quaternion.Identity, Transform));
            _grids[gridTransform] = task;
            task.OnLoadComplete += Loaded;
        }
        else if (ArenaOf(task) is { } arena)
        {
            arena.WhenReady(() => onComplete?.Invoke(arena));
        }
        else
        {
            task.OnLoadComplete += Loaded;
        }

        void Loaded(ResourceTask<SceneObject> loaded)
        {
            if (_grids.GetValueOrDefault(gridTransform) != loaded || ArenaOf(loaded) is not { } arena)
                return;
            CurrentGrid.Value = arena;
            arena.WhenReady(() => onComplete?.Invoke(arena));
            ReleaseAllBut(gridTransform);
        }
    }

    protected override void Destroyed() => ReleaseAllBut(null);

    static GridArenaBattle ArenaOf(ResourceTask<SceneObject> task) =>
        task.Handle.IsValid() && task.Handle.Status == ContentStatus.Succeeded
            ? task.Handle.Result.OrNull()?.Get<GridArenaBattle>()
            : null;

    /// <summary>
    /// Releases the grids of all other rounds, and forgets them: a round that comes again loads its grid again.
    /// </summary>
    void ReleaseAllBut(Transform kept)
    {
        foreach (var (anchor, task) in _grids.ToArray())
            if (!ReferenceEquals(anchor, kept) && _grids.Remove(anchor))
                task.Release();
    }
}

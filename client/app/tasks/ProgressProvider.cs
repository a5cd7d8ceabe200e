namespace Korvo.Tasks;

using Korvo.Extensions;

/// <summary>
/// Where tasks and others publish their progress, and loading indicators find it. The newest source of a kind counts.
/// </summary>
public sealed class ProgressProvider
{
    readonly Dictionary<ProgressType, List<IProgress>> _progresses = [];

    public void Register(ProgressType type, IProgress progress)
    {
        var sources = _progresses.GetOrAdd(type);
        sources.Add(progress);
    }

    public void Unregister(ProgressType type, IProgress progress) =>
        _progresses.GetValueOrDefault(type)?.Remove(progress);

    /// <summary>Removes the newest source of this subtype.</summary>
    public void Unregister(ProgressType type, string subtype)
    {
        if (Find(type, subtype) is { } index and >= 0)
            _progresses[type].RemoveAt(index);
    }

    public void UnregisterAllByType(ProgressType type) => _progresses.GetValueOrDefault(type)?.Clear();

    /// <summary>Null when there is no such source.</summary>
    public float? GetProgress(ProgressType type, string subtype) =>
        Find(type, subtype) is { } index and >= 0 ? _progresses[type][index].Progress : null;

    /// <summary>Indicators ask in every frame, so it allocates nothing.</summary>
    int Find(ProgressType type, string subtype)
    {
        int index = _progresses.TryGetValue(type, out var sources) ? sources.Count - 1 : -1;
        while (index >= 0 && sources[index].Subtype != subtype)
            index--;
        return index;
    }
}

namespace Korvo.Battle.UI;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Loads each animated face once for both sides.</summary>
public sealed class EmoticonsLoader
{
    readonly Dictionary<string, ResourceTask<Template>> _tasks = [];

    /// <summary>Loads a face. If it is known how the load has ended, this calls back at once.</summary>
    public void Load(ContentReference reference, Action<Template> onLoadComplete, Action onLoadFailed)
    {
        if (reference == null)
        {
            onLoadFailed();
            return;
        }
        if (!_tasks.TryGetValue(reference.AssetId, out var task))
        {
            task = ResourceManager.Instance.Load<Template>(reference);
            _tasks[reference.AssetId] = task;
        }
        if (task.Handle.IsDone)
            Tell();
        else
            task.OnLoadComplete += _ => Tell();

        void Tell()
        {
            if (task.Handle.Result is { } template)
                onLoadComplete(template);
            else
                onLoadFailed();
        }
    }

    public void Clear()
    {
        foreach (var task in _tasks.Values)
            task.Release();
        _tasks.Clear();
    }
}

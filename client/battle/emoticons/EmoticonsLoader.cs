namespace Korvo.Battle.UI;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Loads emoticons. An emoticon that both players use is loaded only once.</summary>
public sealed class EmoticonsLoader
{
    readonly Dictionary<string, ResourceTask<Template>> _tasks = [];

    /// <summary>Loads an emoticon. Calls back at once if the load has already succeeded or failed.</summary>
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
            Complete();
        else
            task.OnLoadComplete += _ => Complete();

        void Complete()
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

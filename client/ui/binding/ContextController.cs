namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// Loads the data contexts of all windows. Each context lists the data that one window can be bound to.
/// </summary>
public sealed class ContextController
{
    bool _isContextLoaded;
    readonly List<(string Name, Action<DataContext> Callback)> _onContextLoaded = [];

    public ContextController()
    {
        DataViewLog.Clear(); // After a restart, all errors are logged again.
        ResourceManager.Instance.Load<TextAsset>("ContextData").OnLoadComplete += ContextLoaded;
    }

    /// <summary>The contexts of all windows.</summary>
    public List<DataContext> Context { get; private set; } = [];

    /// <summary>
    /// Finds a context by its name. Calls back at once, or when the contexts are loaded; with null if there is no such
    /// context.
    /// </summary>
    public void GetContext(string contextName, Action<DataContext> callback)
    {
        if (_isContextLoaded)
            callback?.Invoke(FindContext(contextName));
        else
            _onContextLoaded.Add((contextName, callback));
    }

    DataContext FindContext(string name) => Context.Find(c => c.ContextName == name);

    void ContextLoaded(ResourceTask<TextAsset> task)
    {
        _isContextLoaded = true;
        // Calls the callbacks below even if the file is missing or damaged.
        if (task.Handle.Result is { } asset)
            try
            {
                Context = Json.Read<List<DataContext>>(asset.Text) ?? [];
            }
            catch (Newtonsoft.Json.JsonException e)
            {
                VantorLog.LogError(LogCategory.DATA_VIEW, "ContextData is unreadable: " + e.Message);
            }
        task.Release();
        foreach (var (name, callback) in _onContextLoaded)
            Faults.RunSafely(
                () => callback?.Invoke(FindContext(name)),
                $"A callback for the context \"{name}\" failed"
            );
        _onContextLoaded.Clear();
    }
}

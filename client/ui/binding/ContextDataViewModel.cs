/*
 * Resolves data names in two steps: GetDataInfo finds the entry in the loaded context, then
 * GetData reads that entry's path from the data provider. Created requests the context, which may
 * arrive at once or later, and its arrival sets IsInited, on which waiting views make their first
 * read. While the model is inactive, ExecuteUpdate does nothing, and reactivation catches up with
 * one full update.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The view model of a window. It looks up data names in the window's <see cref="DataContext"/>.</summary>
public class ContextDataViewModel : AbstractDataViewModel, IDataViewUpdater
{
    /// <summary>The name of the context; by default the name of the window.</summary>
    [Authored("context")]
    ContextObject _contextObject;
    DataContext _currentContext;
    ContextController _contextController;
    bool _isContextActive;

    [Inject]
    void ContextConstruct(ContextController contextController) => _contextController = contextController;

    public override bool IsDataViewModelActivated => _isContextActive;

    public string GetContextName() => _contextObject?.Context ?? Name;

    [Unused]
    public virtual void UpdateContextField() { }

    protected override void Created()
    {
        _contextController.GetContext(GetContextName(), OnContextLoaded);
        _isContextActive = true;
    }

    void OnContextLoaded(DataContext newContext)
    {
        // The callback can come after this component is destroyed, because the context may still
        // have been loading.
        if (!IsAlive)
            return;
        // Must be set before IsInited, whose change makes waiting views call GetData immediately.
        // It is null if no context has this name; lookups then log an error and return null.
        _currentContext = newContext;
        InvokeInitAction();
        IsInited.Value = true;
    }

    /// <summary>
    /// Stops updating the views while the window is hidden. When it is activated again, all views update.
    /// </summary>
    public void SetActiveMode(bool newState)
    {
        if (_isContextActive == newState)
            return;
        // Set before the update, because ExecuteUpdate checks this flag.
        _isContextActive = newState;
        if (newState)
            ExecuteUpdate();
    }

    public override void ExecuteUpdate()
    {
        if (_isContextActive)
            base.ExecuteUpdate();
    }

    public override Data GetDataInfo(string dataName)
    {
        if (string.IsNullOrEmpty(dataName))
            return null;
        if (_currentContext == null)
        {
            DataViewLog.Error("Context not set!");
            return null;
        }
        foreach (var entry in _currentContext.Data)
            if (entry.Name == dataName)
                return entry;
        DataViewLog.Error($"Data {dataName} for context {_currentContext.ContextName} not found!");
        return null;
    }

    public override object GetData(string dataName)
    {
        if (GetDataInfo(dataName) is not { } entry)
            return null;
        object value = _dataProvider.GetData(entry.Path);
        // Null alone is not an error, since a valid path may have no value now.
        if (value == null && _dataProvider.IsInvalidPath(entry.Path))
            DataViewLog.Error(
                $"{_currentContext.ContextName}: the path {entry.Path} is invalid: {_dataProvider.DescribeProblem(entry.Path)}"
            );
        return value;
    }

    public override string GetCacheName(string dataName) => GetDataInfo(dataName)?.CacheName;
}

namespace Korvo.UI;

using Korvo.Core.DataProvider;
using Korvo.Engine;

/// <summary>
/// The view model of one list element. Data names stand for members of the object that the element shows.
/// </summary>
public class SubDataViewModel : AbstractDataViewModel, IHasSubject
{
    /// <summary>A placeholder in a path, for the part that depends on the class of the object.</summary>
    public const string DATA_VARIANTS_KEY_WORD = "DATA_VARIANTS";

    string _dataName;
    object _data;
    Data _dataInfo;
    bool _isParentUpdateEnabled;
    AbstractDataViewModel parentContext;

    /// <summary>
    /// The object that the element shows. (Use <c>Transform.Object</c> for the scene object of this component.)
    /// </summary>
    public new object Object => _data;
    public string DataName => _dataName;

    object IHasSubject.Subject => _data;

    public override bool IsUpdateEnabled => _isParentUpdateEnabled;
    public override bool IsDataViewModelActivated => parentContext && parentContext.IsDataViewModelActivated;

    /// <summary>Sets the object that the element shows, and the data name of its list.</summary>
    public void SetData(object data, string dataName)
    {
        _data = data;
        _dataName = dataName;

        // Looked up only once, because the element stays in the same list.
        if (!parentContext)
        {
            parentContext = GetParentModelComponent();
            if (!parentContext)
            {
                DataViewLog.Error("Context view model not found");
                return;
            }
            _isParentUpdateEnabled = parentContext.IsUpdateEnabled;
            _dataInfo = parentContext.GetDataInfo(dataName);
        }

        if (!IsInited.Value)
        {
            InvokeInitAction();
            IsInited.Value = true;
        }
        ExecuteUpdate();
    }

    public override Data GetDataInfo(string dataName)
    {
        if (!IsInited.Value || !CanLookUp(errorPrefix: "Object not set! ", dataName))
            return null;
        return _dataInfo.SubDataMap.GetValueOrDefault(dataName);
    }

    public override object GetData(string dataName)
    {
        if (string.IsNullOrEmpty(dataName) || !IsInited.Value)
            return null;
        if (!CanLookUp(errorPrefix: "Object not set!__ ", dataName))
            return null;
        if (!_dataInfo.SubDataMap.TryGetValue(dataName, out var entry))
        {
            DataViewLog.Error($"Data {dataName} not found!");
            return null;
        }

        if (GetDataFromObject(_data, entry) is { } value)
            return value;

        // GetDataFromObject has logged a missing path or variant.
        if (string.IsNullOrEmpty(entry.Path) || entry.Path.Contains(DATA_VARIANTS_KEY_WORD))
            return null;

        // The path may start at a data root instead of the element's object.
        if (_dataProvider.GetData(entry.Path) is { } valueFromRoot)
            return valueFromRoot;

        if (IsBrokenPath(entry.Path))
            DataViewLog.Error(
                $"{DataName}: the path {entry.Path} is invalid: {DataParserService.DescribeProblem(_data, entry.Path)}"
            );
        return null;
    }

    // A path with several steps may start at a data root that exists only at times, such as during a battle. While that
    // root is missing, no error is reported.
    bool IsBrokenPath(string path)
    {
        if (!DataParserService.IsInvalidPath(_data, path))
            return false;

        bool canStartAtRoot = path.Contains(DataParserService.PATH_SEPARATOR);
        return !canStartAtRoot || _dataProvider.IsInvalidPath(path); // A path to a missing root is not invalid.
    }

    bool CanLookUp(string errorPrefix, string dataName)
    {
        if (_data == null)
        {
            DataViewLog.Error($"{errorPrefix}{dataName} {Name}");
            return false;
        }
        if (_dataInfo?.SubData == null)
        {
            DataViewLog.Error("Data info is empty!");
            return false;
        }
        return true;
    }

    public object GetDataFromObject(object data, Data dataInfo)
    {
        if (string.IsNullOrEmpty(dataInfo.Path) || data == null)
        {
            DataViewLog.Error(data == null ? "Data not set" : "Path not set");
            return null;
        }

        string path = dataInfo.Path;
        int keyWordIndex = path.IndexOf(DATA_VARIANTS_KEY_WORD, StringComparison.Ordinal);
        if (keyWordIndex >= 0)
        {
            // For example, if the item is a rune, "Item.DATA_VARIANTS" becomes "Item.(RuneItem).ItemLevel".
            string ownerPath = path[..keyWordIndex].TrimEnd('.');
            object owner = ownerPath == "" ? data : _dataProvider.GetDataFromSource(data, ownerPath);
            string type = owner?.GetType().Name;
            string typeInPath = $"({type})";
            var variant = type == null ? null : dataInfo.SubData.Find(x => x.Path?.Contains(typeInPath) == true);
            if (variant == null)
            {
                DataViewLog.Error($"Subdata for type {type} not found!");
                return null;
            }
            path = path.Replace(DATA_VARIANTS_KEY_WORD, variant.Path);
        }
        return _dataProvider.GetDataFromSource(data, path);
    }

    /// <summary>
    /// The cache entry that stores the selected element. It belongs to the whole list, so the data name is ignored.
    /// </summary>
    public override string GetCacheName(string dataName)
    {
        if (!IsInited.Value)
            return null;
        if (_dataInfo == null)
            DataViewLog.Error($"Data {dataName} not found!");
        return _dataInfo?.CacheName;
    }

    // Ignores the cache entry that the list itself comes from: after a write to it, every element gets a new object
    // anyway.
    protected override bool IsCanSubscribeOnOcacheUpdate(Data dataInfo) =>
        dataInfo.IsNeedSubscribeOnCacheUpdate && dataInfo.CacheUpdateName != _dataInfo?.CacheUpdateName;
}

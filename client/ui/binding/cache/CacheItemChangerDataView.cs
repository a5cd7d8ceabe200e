namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;

/// <summary>Lets the data decide which message follows when an element is picked.</summary>
[Unused]
public sealed class CacheItemChangerDataView : AbstractDataView
{
    CacheItemDataView _cacheItem;

    [Names(NamesAttribute.Message)]
    string _eventName;

    protected override void UpdateData()
    {
        base.UpdateData();
        if (DataName == "" || GetData(DataName) is not { } value)
            return;
        string text = DataSubscriptions.TextOf(value, CultureInfo.InvariantCulture);
        _cacheItem.SetGameEvent(string.IsNullOrEmpty(_eventName) ? text : $"{_eventName}@{text}");
    }

    protected override void SetOutput(object obj) { }
}

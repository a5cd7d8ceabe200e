namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sets which progress a loading indicator shows.</summary>
public sealed class LoadingDataView : AbstractDataView
{
    [Authored]
    Loading _loading;

    protected override void SetOutput(object obj) =>
        _loading.SetSubtype(obj == null ? DataName : GetStringFromData(obj));
}

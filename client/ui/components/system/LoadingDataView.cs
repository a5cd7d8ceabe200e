namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Selects which progress a loading indicator shows, such as that of a download.</summary>
public sealed class LoadingDataView : AbstractDataView
{
    [Authored]
    Loading _loading;

    protected override void SetOutput(object obj) =>
        _loading.SetSubtype(obj == null ? DataName : GetStringFromData(obj));
}

namespace Korvo.UI;

/// <summary>Gives its object a name from the data, so that the tutorial can find a certain element of a list.</summary>
public sealed class SetNameDataView : AbstractDataView
{
    protected override void SetOutput(object obj) => Object.Name = obj == null ? DataName : GetStringFromData(obj);
}

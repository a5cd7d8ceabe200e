namespace Korvo.UI;

using Korvo.Engine;

/// <summary>For a button that can be off for more than one reason: the data know which it is now.</summary>
[Binds(typeof(WhyOff), nameof(WhyOff.Key))]
public sealed class WhyOffDataView : AbstractDataView
{
    protected override void SetOutput(object obj) => Get<WhyOff>().Key = GetStringFromData(obj);
}

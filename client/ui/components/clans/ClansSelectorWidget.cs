namespace Korvo.UI;

using Korvo.Social;

/// <summary>Shows the page of the selected tab on the clan screen.</summary>
public sealed class ClansSelectorWidget : CategorySelectorWidget
{
    protected override void SetOutput(object value)
    {
        if (value is BaseClanCategory)
            base.SetOutput(value);
    }
}

namespace Korvo.UI.Window;

/// <summary>The ladder's own chest opens, and shows what victories or a season have brought.</summary>
public sealed class LadderRewardScreenView : BaseChestScreenView
{
    public override void PrepareShow()
    {
        base.PrepareShow();
        _buttonGroup.Object.SetActive(false);
    }
}

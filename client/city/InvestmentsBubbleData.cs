namespace Citizens;

using Korvo.Social;
using Korvo.UI;

/// <summary>The bubble above the mayor while he offers investments.</summary>
public sealed class InvestmentsBubbleData(InvestmentsController investmentsController) : IBubbleShortcut
{
    public const string Citizen = "investments_citizen";

    public string CitizenId => Citizen;
    public string CitizenIconWithoutBorder => "master_burgomaster_icon_mini_without_border";

    /// <summary>The full-length image of the mayor, which is also used in dialogues.</summary>
    public string CitizenFigure => "char_roland";
    public string PointerImage => "request_bg_sell_pointer";
    public string BubbleTop => "request_bg_sell_bubble";

    public bool IsBubbleShowed() => investmentsController.IsRequirementsComplete();

    public string GetTargetId() => Citizen;
}

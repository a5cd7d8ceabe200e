namespace Korvo.UI;

using Korvo.Social;

/// <summary>"InvestmentsController"</summary>
public sealed class InvestmentsConrollerSource(InvestmentsController investmentsController)
    : DataSource<InvestmentsController>(investmentsController);

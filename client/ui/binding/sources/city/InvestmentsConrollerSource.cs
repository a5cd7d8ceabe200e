/*
 * Lets data paths read InvestmentsController, with naming left to DataSource.
 */
namespace Korvo.UI;

using Korvo.Social;

public sealed class InvestmentsConrollerSource(InvestmentsController investmentsController)
    : DataSource<InvestmentsController>(investmentsController);

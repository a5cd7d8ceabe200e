/*
 * Serves the AidRequestsConroller as a data root, relying wholly on DataSource.
 */
namespace Korvo.UI;

using Korvo.Social;

public sealed class AidRequestsConrollerSource(AidRequestsConroller aid) : DataSource<AidRequestsConroller>(aid);

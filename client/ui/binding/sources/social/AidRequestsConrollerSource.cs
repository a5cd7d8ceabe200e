namespace Korvo.UI;

using Korvo.Social;

/// <summary>"AidRequestsConroller"</summary>
public sealed class AidRequestsConrollerSource(AidRequestsConroller aid) : DataSource<AidRequestsConroller>(aid);

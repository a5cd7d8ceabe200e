namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal Hunter Hunter => Get<Hunter>();
}

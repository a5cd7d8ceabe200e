namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal Circle Circle => Get<Circle>();
}

namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal ClanBossProgress Hunter => Get<ClanBossProgress>();
}

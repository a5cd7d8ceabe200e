/*
 * Keeps the clan boss progress under the stored name "Hunter", not the property's name.
 */
namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal ClanBossProgress ClanBoss => Get<ClanBossProgress>(name: "Hunter");
}

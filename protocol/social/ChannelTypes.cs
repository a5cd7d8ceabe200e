/*
 * Tells chat channels apart; values start at 1, so an unset ChannelType matches none.
 */
namespace Korvo.Remote;

public enum ChannelTypes
{
    PublicChannel = 1,
    Private = 2,
    Clan = 3,
    Moderator = 4,
}

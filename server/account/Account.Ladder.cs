/*
 * Starts a player without a stored standing at the tables' first rating.
 */
namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal Standing Standing => Get(_ => new Standing { Rating = Server.Content.Tables.Ladder.FirstRating });
}

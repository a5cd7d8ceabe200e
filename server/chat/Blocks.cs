/*
 * Answers each block check with false, so callers filter out nobody.
 */
namespace Korvo.LocalServer;

static class Blocks
{
    public static bool HasBlocked(this Turn turn, int player) => false;
}

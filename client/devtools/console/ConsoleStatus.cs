/*
 * Selects whether QAConsole shows its window, which only Console does.
 */
namespace Korvo.DevTools;

public enum ConsoleStatus
{
    Off = 0,
    Console = 1,
    Menu = 2,
}

namespace Korvo.Tests;

using System.Globalization;
using System.Runtime.CompilerServices;

/// <summary>
/// Makes 0.5 look the same in all tests, whatever the developer's system language is. The game follows that language,
/// so tests about this set a culture of their own.
/// </summary>
static class TestCulture
{
    [ModuleInitializer]
    internal static void Set() =>
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
}

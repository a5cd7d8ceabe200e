[assembly: AssemblyFixture(typeof(Korvo.Tests.TestScreen))]

namespace Korvo.Tests;

using Korvo.Engine;

/// <summary>Lets tests open windows that look like in the game, even on a machine without a screen.</summary>
public sealed class TestScreen
{
    /// <summary>Exists until the process ends.</summary>
    static VirtualScreen _virtualScreen;

    public TestScreen()
    {
        _virtualScreen ??= VirtualScreen.CreateIfNeeded();
        UiTheme.Load();
    }
}

[assembly: AssemblyFixture(typeof(Korvo.Tests.TestScreen))]

namespace Korvo.Tests;

using Korvo.Engine;

/// <summary>Windows can be opened, and look as in the game, however the tests are started.</summary>
public sealed class TestScreen
{
    /// <summary>Lasts as long as the process.</summary>
    static VirtualScreen _virtual;

    public TestScreen()
    {
        _virtual ??= VirtualScreen.CreateIfNeeded();
        Skin.Load();
    }
}

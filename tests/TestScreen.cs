[assembly: AssemblyFixture(typeof(Korvo.Tests.TestScreen))]

namespace Korvo.Tests;

/// <summary>Windows can be opened however the tests are started.</summary>
public sealed class TestScreen : IDisposable
{
    readonly VirtualScreen _virtual = VirtualScreen.WhereNeeded();

    public void Dispose() => _virtual?.Dispose();
}

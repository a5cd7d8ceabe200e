/*
 * Passes whenever the test project builds and its runner works.
 */
namespace Korvo.Tests.Engine;

public class SmokeTests { [Fact] public void Runs() => Assert.Equal(4, 2 + 2); }

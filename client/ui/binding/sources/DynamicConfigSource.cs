namespace Korvo.UI;

using Korvo.Protocol;

/// <summary>"Dynamic": the server's configuration.</summary>
public sealed class DynamicConfigSource(DynamicConfig config) : DataSource<DynamicConfig>(config);

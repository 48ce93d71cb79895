namespace Ombrel.Client.Tests.Engine;

/// <summary>Tests that open a window: never two at once.</summary>
[CollectionDefinition("window", DisableParallelization = true)]
public class WindowCollection;

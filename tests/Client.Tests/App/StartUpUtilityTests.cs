using ClientOnly.AotCommon;

namespace Ombrel.Client.Tests.App;

public class StartUpUtilityTests
{
    [Theory]
    [InlineData(5, 42, "42   ", "   42")]
    [InlineData(5, 1234567, "12345", "12345")]
    [InlineData(5, -1234, "-1234", "-1234")]
    [InlineData(3, 0, "0  ", "  0")]
    [InlineData(4, int.MinValue, "-214", "-214")]
    public void NumbersFillTheirWidth(int capacity, int value, string left, string right)
    {
        var text = new StaticString(capacity);
        Assert.Equal("", text.ToString());
        text.Set(value);
        Assert.Equal(left, text.ToString());
        text.Alignment = StaticString.CharAlignment.Right;
        text.Set(value);
        Assert.Equal(right, text.ToString());
    }

    [Fact]
    public async Task FailedActionsAreRepeatedButCancelledOnesArent()
    {
        int tries = 0;
        using var cancellation = CancellationTokenSource.CreateLinkedTokenSource(TestContext.Current.CancellationToken);
        Assert.Equal(2, await Run(() => ++tries == 1 ? throw new IOException("first") : Task.FromResult(tries)));
        await Assert.ThrowsAsync<TaskCanceledException>(() => Run(() => throw new TaskCanceledException()));
        tries = 0;
        Task<int> running = Run(() => throw new IOException((++tries).ToString()));
        cancellation.Cancel();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => running);
        Assert.Equal(1, tries);

        Task<int> Run(Func<Task<int>> action) => RetryUtils.RunWithRetry("test", action, cancellation.Token);
    }

    [Fact]
    public void FullDiskIsRecognised()
    {
        Assert.True(Utils.IsDiskFullException("write failed: Disk full"));
        Assert.False(Utils.IsDiskFullException("disk full"));
        Assert.False(Utils.IsDiskFullException(new IOException("something else")));
        Assert.False(Utils.IsDiskFullException((Exception?)null));
        if (File.Exists("/dev/full"))
            Assert.True(Utils.IsDiskFullException(Assert.ThrowsAny<IOException>(() => File.WriteAllText("/dev/full", "x"))));
    }

    [Fact]
    public void NodesAreFoundByNameOrExactPath()
    {
        SceneManager.Reset();
        Transform root = new SceneObject("Panel").Transform;
        Transform bar = new SceneObject("Bar", root).Transform;
        Transform fill = new SceneObject("Fill", bar).Transform;
        Assert.Same(fill, TransformUtils.FindChild(root, "Fill"));
        Assert.Same(root, TransformUtils.FindChild(root, "Panel"));
        Assert.Same(fill, TransformUtils.GetComponent<Transform>(root, "Bar/Fill"));
        Assert.Null(TransformUtils.GetComponent<Transform>(root, "Other/Fill"));
        Assert.Null(TransformUtils.FindChild(null, "Fill"));
        SceneManager.Reset();
    }
}

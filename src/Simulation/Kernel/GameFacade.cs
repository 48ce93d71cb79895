namespace Ombrel.Kernal;

public sealed class GameFacade
{
}

namespace Tulvo.Runtime;

public interface IRegisterCallback
{
    void onRegisterSuccess();

    void onRegisterFail(int code);
}

Log.Info("Ombrel bench");
